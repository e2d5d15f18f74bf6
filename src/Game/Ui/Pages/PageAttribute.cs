namespace Velmora.Game;

/// <summary>How a page comes on screen.</summary>
public enum Enter { AtOnce = UIBasePage.ANIM_NO, Fade = UIBasePage.ANIM_FADEIN, Top = UIBasePage.ANIM_TOPIN, Left = UIBasePage.ANIM_LEFTIN,
    Grow = UIBasePage.ANIM_SCALEIN }
/// <summary>How a page leaves the screen.</summary>
public enum Leave { AtOnce = UIBasePage.ANIM_NO, Fade = UIBasePage.ANIM_FADEOUT, Right = UIBasePage.ANIM_RIGHTOUT }

/// <summary>
/// Registers a class for a page id, with its template and how it behaves:
/// <c>[Page(PAGE_ID_MAIL, "ui/pages:MailUIPage", Enter.Fade, IsTop = true, IsShow3DBackground = false)]</c>.
/// A class may stand for several ids.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false, AllowMultiple = true)]
public sealed class PageAttribute(int id, string template, Enter enter = Enter.AtOnce, Leave leave = Leave.AtOnce)
    : TemplateAttribute(template)
{
    public int Id => id;
    public Enter Enter => enter;
    public Leave Leave => leave;
    /// <summary>Covers the buttons of the main functions too.</summary>
    public bool IsTop { get; init; }
    /// <summary>Off for a page that hides the scene: its cameras rest meanwhile.</summary>
    public bool IsShow3DBackground { get; init; } = true;
    public bool Ignore3DBackground { get; init; }
    /// <summary>Off for a page that is kept after closing and only filled again.</summary>
    public bool IsAutoDispose { get; init; } = true;
    /// <summary>Popups of gained items wait until it is closed.</summary>
    public bool IsNotify { get; init; }
    /// <summary>It shows one moment, such as a gain, and isn't filled again when it is seen again.</summary>
    public bool FillsOnce { get; init; }
    /// <summary>It comes unasked and tells something once: whoever still taps through what was there sees it a moment longer.</summary>
    public bool TellsOnce { get; init; }
    /// <summary>The inset that some pages have at their left.</summary>
    public float Inset { get; init; }

    /// <summary>There only while the <see cref="Workshop"/> is open.</summary>
    public bool InWorkshop { get; init; }

    internal void Configure(UIBasePage page)
    {
        (page.StrAssetBundle, page.PageAnimInType, page.PageAnimOutType) = ([Template], (int)enter, (int)leave);
        (page.IsTop, page.IsShow3DBackground, page.Ignore3DBackground) = (IsTop, IsShow3DBackground, Ignore3DBackground);
        page.FillsOnce |= FillsOnce;
        page.TellsOnce = TellsOnce;
        (page.IsAutoDispose, page.IsNotify, page.BodyOffset) = (IsAutoDispose, IsNotify, new(Inset, 0));
    }
}
