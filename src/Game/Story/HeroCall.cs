using System.Collections;

namespace Velmora.Game;

/// <summary>The moments in which heroes call out. Defeats and low lives are written, not voiced.</summary>
public enum CallMoment { Arrival = 1, Tap = 2, Victory = 3, Defeat = 4, Ultimate = 5, LowLife = 6 }

/// <summary>What heroes call out: words that somebody has written for them, and their own language of sounds.</summary>
[Scripted]
public static class HeroCall
{
    const string voices = "res/herovoice";
    const float least = 2.6f, fade = 0.2f, tall = 250;

    /// <summary>One of his lines for the moment, by chance; empty when he has none.</summary>
    public static string Words(int hero, CallMoment moment) =>
        DataTableMgr.Instance.GetStoryScriptConfigTable(hero * 10 + (int)moment)?.Scripts is { Length: > 0 } calls
            ? KeywordsMgr.T(calls[RandUtils.Rand(0, calls.Length)] ?? "") : "";

    static string Sound(int hero, CallMoment moment) => $"{hero}_{(int)moment}";
    /// <summary>What his show model says by itself and when it is touched.</summary>
    internal static string[] Lines(int hero) => [Sound(hero, CallMoment.Arrival), Sound(hero, CallMoment.Tap)];

    /// <summary>Lets him be heard.</summary>
    public static void Voice(int hero, CallMoment moment) => MusicMgr.Instance?.PlaySound(voices, Sound(hero, moment));

    /// <summary>Shows his words for a moment above a widget.</summary>
    public static void Caption(Node above, int hero, CallMoment moment)
    {
        var words = Words(hero, moment);
        if (words.Length == 0) return;
        above.Find("HeroCall").IfAlive()?.Destroy();
        Load.One("ui/talkbubble", "HeroCall", above).For(above, bubble =>
        {
            if (bubble is null) return;
            UIUtility.FillText(bubble, "Bubble/Text", words);
            if (above.NeedBox().Height > tall) PutBelow(bubble.Find("Bubble")!, above.NeedBox().Height);
            UIManager.Instance.Run(Fade(bubble, words.ReadingTime(least)));
        });
    }

    /// <summary>Whoever is shown from head to foot keeps his face.</summary>
    static void PutBelow(Node bubble, float height)
    {
        const float share = 0.76f, tail = 8;
        bubble.NeedBox().Place -= new System.Numerics.Vector2(0, height * share);
        bubble.Find("Paper")!.LocalScale = new(1, -1, 1);
        bubble.Find("Text")!.NeedBox().Place -= new System.Numerics.Vector2(0, tail);
    }

    static IEnumerator Fade(Node bubble, float shown)
    {
        var group = bubble.Need<Group>();
        for (var time = 0f; time < shown && bubble.IsAlive; time += World.Current.Clock.RealDelta)
        {
            group.Alpha = Math.Clamp(Math.Min(time, shown - time) / fade, 0, 1);
            yield return null;
        }
        bubble.IfAlive()?.Destroy();
    }
}
