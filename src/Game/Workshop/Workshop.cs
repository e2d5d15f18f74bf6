using System.Collections;
using System.Security.Cryptography;

namespace Velmora.Game;

/// <summary>
/// Where the game is tried by those who make it. It is open when the program was started for it; no player comes here.
/// </summary>
[Scripted]
public static class Workshop
{
    /// <summary>The account that is made when the program is started for the first time.</summary>
    public const string Account = "workshop";
    /// <summary>The one that it enters with, and that the local server takes orders from; empty for players.</summary>
    public static string Master => !IsOpen ? "" : LocalPlayerInfoData.LastName is { Length: > 0 } known ? known : Account;

    public static bool IsOpen => World.Current.Platform.Settings.Has("workshop");
    /// <summary>The screen to which every way home leads.</summary>
    public static int Home => IsOpen && !WayBack.IsAshore ? PAGE_ID_WORKSHOP : PAGE_ID_MAINSCREEN;

    /// <summary>Goes through the login as anybody would, pressing whatever leads on, until the workshop is there.</summary>
    public static IEnumerator Enter()
    {
        var asked = false;
        while (Hand.Find(nameof(UIWorkshopScreen)) is null)
        {
            if (!asked && Hand.Find("GrpAccount/BtnCreate") is not null)
            {
                asked = true;
                yield return Hand.Write("GrpAccount/InpName", Account);
                yield return Hand.Write("GrpAccount/InpPassword", RandomNumberGenerator.GetHexString(24));
                yield return Hand.Tap("GrpAccount/BtnCreate");
            }
            foreach (var way in (string[])["BtnSail", "GrpAgree/BtnAgree", "CaptainNameUIPage/GrpFrame/BtnOK", "ComicUIPage/BtnSkip"])
                if (Hand.Find(way)?.Get<Button>() is { Usable: true } button) button.Click();
            yield return Wait.Seconds(0.5f);
        }
    }

    /// <summary>All benches, as they stand in the list.</summary>
    internal static List<Registration> Benches =>
        [.. Registry.Of<BenchAttribute>().OrderBy(bench => ((BenchAttribute)bench.Attribute).Place)];

    /// <summary>Presses a bench by its title.</summary>
    public static IEnumerator Open(string title)
    {
        WorkshopScene.Rest();
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        const string benches = "UIWorkshopScreen/ImgBg/MaskBench";
        yield return Hand.See(benches);
        var list = Hand.Find(benches)!;
        var place = Benches.FindIndex(bench => ((BenchAttribute)bench.Attribute).Title == title);
        list.Need<CellList>().ScrollTo(place);
        yield return Hand.Tap($"{benches}/List/Bench{place}");
        yield return Wait.Seconds(1);
    }
}
