using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Plays with the interface as a player would, for the tour and for tests: <c>yield return Hand.Tap("GrpAccount/BtnLogin")</c>.
/// A widget is named by the end of its path; it has to be on screen and to take clicks.
/// </summary>
public static partial class Hand
{
    const double longestAnswer = 10;

    /// <summary>What was waited for last, to be told when nothing comes.</summary>
    public static string Sought { get; set; } = "";

    /// <summary>The first active node whose path ends so; null while there is none.</summary>
    public static Node? Find(string path) =>
        UIManager.IsValid ? UIManager.Instance.UIRoot.Tree(inactive: false)
            .FirstOrDefault(node => node.IsActive && node.Path.EndsWith("/" + path, StringComparison.Ordinal)) : null;

    /// <summary>Waits until something is seen.</summary>
    public static IEnumerator See(string path)
    {
        Sought = path;
        while (Find(path) is null) yield return null;
    }
    /// <summary>Waits until this page is shown, and nothing lies over it.</summary>
    internal static IEnumerator See(int page)
    {
        Sought = $"page {page}";
        while (UIManager.Instance.CurrentPage is not { IsShow: true } shown || shown.PageID != page) yield return null;
    }

    /// <summary>Waits until a button or toggle takes clicks, and clicks it.</summary>
    public static IEnumerator Tap(string path)
    {
        Sought = $"{path} takes a touch";
        // Pages pass over a second click in the same moment. In a pause there is no other, also in one that begins now.
        var (clock, moment) = (World.Current.Clock, World.Current.Clock.Now + 0.15f);
        while (clock.Scale > 0 && clock.Now < moment) yield return null;
        // Whoever asks the server for something just then would pass over the press; a server that has gone answers never.
        for (var (ready, answers) = (clock.Seen, Client.Instance.Answers); ; )
        {
            var takes = Find(path)?.Get<Control>() is { Usable: true } control && !Serving(control) && IsReached(control, path);
            if (takes && (!Client.Instance.IsWaiting || clock.Seen - ready > longestAnswer)) break;
            // One that is busy may take long for all that is asked at once.
            if (!takes || answers != Client.Instance.Answers) (ready, answers) = (clock.Seen, Client.Instance.Answers);
            yield return null;
        }
        switch (Find(path)!.Get<Control>())
        {
            case Button button: button.Click(); break;
            case Toggle toggle: toggle.Click(); break;
        }
    }

    /// <summary>A surface of its own hides a button from fingers, unless it takes touches too.</summary>
    static bool IsReached(Control control, string path)
    {
        if (control.Node.Above<Surface>() is not { } surface || surface.Node.Get<GraphicRaycaster>() is { Running: true }) return true;
        Journal.WarnOnce($"{path} is seen, but takes no touches");
        return false;
    }

    static bool Serving(Control control) => UIManager.Instance.IsOpening || control.Node.Above<UIBasePage>() is { IsServing: true };

    /// <summary>Writes into a field.</summary>
    public static IEnumerator Write(string path, string text)
    {
        Sought = $"{path} takes words";
        while (Find(path)?.Get<Field>() is not { Usable: true }) yield return null;
        Find(path)!.Get<Field>()!.Text = text;
    }
}
