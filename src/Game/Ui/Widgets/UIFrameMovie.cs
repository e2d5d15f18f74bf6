namespace Velmora.Game;

/// <summary>Shows one sprite after another on the picture beside it, and begins again.</summary>
public sealed partial class UIFrameMovie : Component
{
    public delegate void delegateMovieEvent();

    public string mName { get; set; } = "FrameMovie";
    public List<Sprite> mSprites { get; set; } = [];
    /// <summary>Seconds for each frame.</summary>
    public float mSep { get; set; } = 0.05f;
    public int FrameCount => mSprites.Count;
    public float width => Node.Get<Picture>()?.Box.Width ?? 0;
    public float height => Node.Get<Picture>()?.Box.Height ?? 0;

    readonly Dictionary<int, List<delegateMovieEvent>> events = [];
    int frame;
    float passed;

    /// <summary>Beyond the ends it is the first frame.</summary>
    public void Play(int iFrame)
    {
        if (FrameCount == 0) return;
        frame = iFrame >= 0 && iFrame < FrameCount ? iFrame : 0;
        if (Node.Get<Picture>() is { } picture) { picture.Sprite = mSprites[frame]; picture.TakeSize(); }
        foreach (var call in events.GetValueOrDefault(frame)?.ToArray() ?? []) call();
    }

    protected override void OnStart() => Play(frame);
    protected override void OnFrame()
    {
        passed += Clock.Delta;
        if (passed <= mSep) return;
        passed = 0;
        Play(frame + 1);
    }
}

/// <summary>Shows a part of the picture below it by its own width or height.</summary>
public sealed class UIImageSlider : Component
{
    public bool Horizontal { get; set; } = true;
    /// <summary>The whole picture; without one, the child "Img".</summary>
    public Node? SliderRect { get; set; }
    public float Value { get; set; } = 1;
    float shown = 1;

    protected override void OnFrame()
    {
        if (Value == shown) return;
        shown = Value;
        SliderRect ??= Node.Find("Img");
        if (SliderRect?.Get<Picture>() is not { } picture) return;
        var box = Node.NeedBox();
        if (Horizontal) box.Width = picture.Box.Width * Value; else box.Height = picture.Box.Height * Value;
    }
}

/// <summary>Names the effects that a page refers to.</summary>
public sealed class UIReferenceEffect : Component { public string[] ReferenceEffects { get; set; } = []; }
