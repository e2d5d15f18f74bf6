using System.Globalization;

namespace Velmora.Game;

/// <summary>Lets the number on the label beside it run to each new value that is written there.</summary>
public sealed class NumTextJump : Component
{
    /// <summary>Seconds between two steps, and for the whole way.</summary>
    public float intervalTime { get; set; }
    public float maxJumpTime { get; set; }
    /// <summary>Heard while the number runs.</summary>
    public SoundSource? audio { get; set; }

    // Null until a number has been there.
    long? shown;
    long target, step;
    float waited;

    static int? Number(Label? label) =>
        int.TryParse(label?.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var written) ? written : null;

    // What is there from the start hasn't changed.
    protected override void OnStart() => Rest();

    /// <summary>Whatever is written there now stays: it is the number of something else, and nothing has grown or shrunk.</summary>
    public void Rest()
    {
        (shown, step) = (Number(Node.Get<Label>()), 0);
        audio?.Stop();
    }

    // The rush ends before the first picture is laid out.
    bool unseen = true;
    protected override void OnFrame() => unseen = World.Rush.Held;

    // After everybody who writes in this frame, and before it is drawn.
    protected override void OnLayout()
    {
        if (Node.Get<Label>() is not { } label) return;
        if (shown is not { } now)
        {
            Rest();
            return;
        }
        if (Number(label) is { } written && written != now)
        {
            target = written;
            var interval = Math.Max(intervalTime, Clock.Delta);
            // Where nobody looks it is there at once.
            step = unseen ? target - now
                : (long)Math.Floor((target - now) * interval / Math.Max(maxJumpTime, 5 * interval));
            if (step == 0) step = 1;
        }
        waited += Clock.Delta;
        if (step == 0) return;
        if (waited > intervalTime)
        {
            waited = 0;
            shown = step > 0 ? Math.Min(now + step, target) : Math.Max(now + step, target);
        }
        label.Text = $"{shown}";
        if (shown != target) { if (audio is { IsPlaying: false }) audio.Play(); return; }
        step = 0;
        audio?.Stop();
    }
}
