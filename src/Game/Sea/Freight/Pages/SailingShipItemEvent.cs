using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A ship on the sea of the Great Freight. Hour by hour she comes nearer to the end of her lane; meanwhile she tacks against the wind, so that one sees her sail.
/// </summary>
public sealed class SailingShipItemEvent : Component
{
    const float tack = 13, swing = 3.5f, breath = 1.7f;

    ResourceShipItem? ship;
    Vector2 from, to;
    long length;
    Action? arrived;
    float phase;

    /// <param name="start">Where she stands with all her way before her.</param>
    /// <param name="seconds">How long all of it takes.</param>
    /// <param name="home">Called once, when the voyage is over.</param>
    public void Initialize(ResourceShipItem data, Vector2 start, Vector2 end, long seconds, Action? home = null)
    {
        (ship, from, to, length, arrived, phase) = (data, start, end, Math.Max(seconds, 1), home, data.EnemyInfo.Cid % 97);
        Node.Active = true;
        OnFrame();
    }

    /// <summary>Follows the server's clock, however long nobody has looked.</summary>
    protected override void OnFrame()
    {
        if (ship is not { } sailing) return;
        if (sailing.RestSeconds is < 0)
        {
            (ship, Node.Active) = (null, false);
            arrived?.Invoke();
            return;
        }
        var time = (float)World.Clock.Now + phase;
        var (way, left) = (to - from, Math.Clamp((float)(sailing.EndSailingTime - TimeSync.ServerTimeSeconds) / length, 0, 1));
        var across = Vector2.Normalize(new(-way.Y, way.X)) * MathF.Sin(time / breath * 0.6f) * tack;
        Node.NeedBox().Place = to - way * left + across + new Vector2(0, MathF.Sin(time * breath) * 2);
        Node.LocalAngles = new(0, 0, MathF.Sin(time * breath * 0.8f) * swing);
    }
}
