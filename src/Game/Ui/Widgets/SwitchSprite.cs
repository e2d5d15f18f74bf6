namespace Velmora.Game;

/// <summary>Lets the picture beside it fade from one sprite to the next, again and again.</summary>
[Scripted]
public sealed class SwitchSprite : Component
{
    public readonly record struct stSpriteParam(string packageName, string spriteName);

    public stSpriteParam[] sprites { get; set; } = [];
    /// <summary>Seconds for each: one half to go, one half to come.</summary>
    public float switchTime { get; set; }
    public float from { get; set; } = 1;
    public float to { get; set; }

    Sprite?[] imgList = [];
    stSpriteParam[] fetched = [];
    int curSpriteIndex;
    float curAlpha = 1;
    bool goes = true;

    /// <summary>Fetches the sprites, unless it has them. Until one has come, it shows what was there before.</summary>
    public void SetImgList()
    {
        if (sprites.SequenceEqual(fetched)) return;
        fetched = sprites;
        var list = imgList = new Sprite?[sprites.Length];
        foreach (var (i, slide) in sprites.Index())
            if (slide is { packageName.Length: > 0, spriteName.Length: > 0 })
                Load.Picture(slide.packageName, slide.spriteName).For(this, sprite => list[i] = sprite);
    }

    protected override void OnEnabled() => Begin();
    protected override void OnDisabled() => Begin();

    void Begin()
    {
        (curAlpha, curSpriteIndex, goes) = (from, 0, true);
        Swtich();
    }

    protected override void OnFrame()
    {
        if (sprites.Length < 2 || switchTime < 0.00001f) return;
        curAlpha = Math.Clamp(curAlpha + Clock.Delta * (from - to) / (switchTime / 2) * (goes ? -1 : 1), to, from);
        if (curAlpha == from) goes = true;
        if (curAlpha == to)
        {
            goes = false;
            curSpriteIndex = (curSpriteIndex + 1) % sprites.Length;
        }
        Swtich();
    }

    void Swtich()
    {
        if (Node.Get<Picture>() is not { } picture) return;
        if (imgList.ElementAtOrDefault(curSpriteIndex) is { } sprite) picture.Sprite = sprite;
        picture.Colour = picture.Colour with { A = curAlpha };
    }
}
