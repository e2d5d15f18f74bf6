using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// What is said stands on paper, and whoever says it moves.
partial class UIDialogNew
{
    /// <summary>Brings the paper on which the words are typed; none for who says nothing.</summary>
    IEnumerator DoInitBubble(TalkData line)
    {
        if (speaker is null || line.content.Length == 0) yield break;
        var (theater, onRight) = (line.Mode == DialogMode.Theater, line.side != 0);
        const int kinds = 5;
        var look = Math.Clamp(line.HasOpt("bubble_expression") ? line.GetIntOpt("bubble_expression") : line.expression, 0, kinds - 1);
        var name = theater ? $"TheaterTalk{line.GetIntOpt("theater_bubble")}" : $"{(onRight ? "Right" : "Left")}Talk{look}";
        Node? made = null;
        yield return Bring("ui/talkbubble", name, speaker.Parent, found => made = found);
        if (made is null) yield break;
        bubble = made;
        var box = bubble.NeedBox();
        if (!theater) box.Pivot = new(onRight ? 1 : 0, 0);
        else if (line.GetIntOpt("bubble_side") is > 0 and <= 3 and var side) box.Pivot = new((3 - side) / 2f, 0);
        (box.AnchorMin, box.AnchorMax) = (new(0.5f, 0), new(0.5f, 0));
        box.Place = new(speaker.NeedBox().Place.X, theater ? config.TheaterBubblePositionY : config.BubblePositionY);
        foreach (var text in (string[])["TextTitle", "TextContent"]) UIUtility.FillText(bubble, text, "");
        // What is said can be read in any weather.
        var paper = bubble.Need<Surface>();
        (paper.Override, paper.SortOrder) = (true, (Surface.Of(Node)?.Order ?? 0) + 2);
        bubble.Active = true;
        bubbles.Add(bubble);
        yield return Tween.Run(this, config.BubblePopupTime, share => Grow(made, share), real: false);
    }
    static void Grow(Node bubble, float share) { if (bubble.IsAlive) bubble.LocalScale = new(share, share, 1); }

    /// <summary>They shrink while the next speaker comes on.</summary>
    void CloseBubbles()
    {
        foreach (var bubble in bubbles)
        {
            bubble.Destroy(config.BubbleCloseTime);
            Tween.Run(this, config.BubbleCloseTime, share => Grow(bubble, 1 - share), real: false);
        }
        bubbles.Clear();
    }

    /// <summary>Whoever talks nods a little.</summary>
    void Nod()
    {
        const float height = 4, speed = 12;
        if (typing is { IsEnd: false } && speaker is { IsAlive: true } person)
            person.Find("imgHalfBody")?.NeedBox().Place =
                Standing(person) + new Vector2(0, MathF.Abs(MathF.Sin(Clock.Swing * speed)) * height);
    }
    Vector2 usualPlace;

    /// <summary>Whoever comes nearer keeps his hat below the upper edge.</summary>
    Vector2 Standing(Node person)
    {
        const float tall = 700;
        var size = person.LocalScale.Y;
        return usualPlace - new Vector2(0, size > 1 ? tall * (size - 1) / size : 0);
    }

    IEnumerator DoShake(Node? node, TalkData line, string option)
    {
        if (node is null) yield break;
        var (height, period, count) = ((float)line.GetIntOpt(option + "_value"), line.GetIntOpt(option + "_cycle") / 1000f,
            line.GetIntOpt(option + "_count"));
        var box = node.NeedBox();
        var rest = box.Place;
        for (var number = 0; number < count; number++)
        {
            if (line.CheckOpt(option + "_decrease")) height *= (count - number) / (float)count;
            for (var time = 0f; time < period && node.IsAlive; time += Clock.Delta)
            {
                box.Place = rest + new Vector2(0, MathF.Sin(time / period * MathF.Tau) * height);
                yield return null;
            }
        }
        if (node.IsAlive) box.Place = rest;
    }

    IEnumerator DoMove(float x, float speed)
    {
        if (speaker?.NeedBox() is not { } box) yield break;
        var way = x - box.Place.X;
        yield return Tween.Run(this, Math.Abs(way) / (speed > 0 ? speed : 300),
            share => box.Place = new(x - way * (1 - share), box.Place.Y), real: false);
    }

    IEnumerator DoScale(float to, float speed)
    {
        if (speaker is not { } person) yield break;
        var (from, facing) = (person.LocalScale.Y, person.LocalScale.X < 0 ? -1 : 1);
        yield return Tween.Run(this, Math.Abs(to - from) / (speed > 0 ? speed : 3), share =>
        {
            var now = from + (to - from) * share;
            person.LocalScale = new(facing * now, now, 1);
            person.Find("imgHalfBody")?.NeedBox().Place = Standing(person);
        }, real: false);
    }
}
