using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class MailData
{
    public bool FullMail => mails.Count >= MaxMailNum;

    /// <summary>Asks for the latest letters, and then for the events.</summary>
    [Scripted]
    public void RequestIWatchEmailContents()
    {
        var now = World.Current.Clock.Real;
        if (now - toldAt < halfHour) return;
        summaries.Send<ProtoIWatchEmailContents>("iwatch_get_email", [0, 8], reply =>
        {
            if (reply.EmailContents.Length > 0) toldAt = now;
        }, ended: _ => RequestIWatchEventContents());
    }

    public void RequestIWatchEventContents()
    {
        if (!knowsEvents) summaries.Send<ProtoIWatchEventContents>("iwatch_get_activity", [anyEvent],
            reply => knowsEvents = reply.EventContents.Length > 0);
    }
}
