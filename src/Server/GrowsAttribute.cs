using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// A subject's share of a captain who has been set to a level for a trial: what
/// somebody of that level would have. What he has already stays his.
/// <code>[Grows] static void Build(Session session, int level) => …</code>
/// </summary>
/// <param name="place">Subjects that rest on others come later. The story stands at 10, heroes at 20.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class GrowsAttribute(int place = 100) : RegisterAttribute
{
    public int Place => place;

    internal static void Grow(Session session, int level)
    {
        var record = session.Record;
        if (record.Int("level") >= level) return;
        (record["level"], record["exp"]) = (level, 0);
        foreach (var share in Registry.Of<GrowsAttribute>().OrderBy(share => ((GrowsAttribute)share.Attribute).Place))
            ((Action<Session, int>)share.Method!)(session, level);
        // Gifts may have brought experience.
        (record["level"], record["exp"]) = (level, 0);
    }
}
