using System.Globalization;

namespace Velmora.Game;

/// <summary>
/// The game masters' console: gives orders to the server, takes their outcome over, and switches what can be seen.
/// The server decides who may.
/// </summary>
[Bench(10, "Game masters' console", "Money, things, heroes, chapters, cameras")]
[Page(PAGE_ID_GM, "ui/pages:GM", Enter.Fade, Leave.Fade, InWorkshop = true)]
public sealed partial class UIGMPage : UIBasePage
{
    [Opened("paused")] readonly bool overFight;

    const string content = "ImgBg/ScrollScript/GrpContent/";

    [Widget("ImgBg/ScrollScript/GrpContent")] readonly Node GMContent = null!;
    [Widget("ImgTipBg/ScrollTip/LblTip")] readonly Label? mTip = null;
    Node? originButton;

    /// <summary>What each button orders: the currency, and 0 for more of it, 1 for more of all, 2 for nothing of any.</summary>
    static readonly (string Button, int Kind, int Mode)[] purse =
    [
        ("BtnGainJinbi", 1, 0), ("BtnGainBaoshi", 2, 0), ("BtnGainTili", 3, 0), ("BtnGainJingli", 4, 0),
        ("BtnGainAllFour", 1, 1), ("BtnCleanAllFour", 1, 2),
    ];

    protected override void InitializePage()
    {
        base.InitializePage();
        foreach (var (button, kind, mode) in purse)
            AddButtonEventListener(GMContent.Find<Button>("Part1/" + button), () => OnClickAddItem(kind, mode));
        GMContent.Find("Part5/BtnHideObject")?.Active = false;
        InitButtonLayoutGroup();
        BindRules();
    }

    protected override void FillContent()
    {
        base.FillContent();
        mTip?.Text = $"{Say("GM_DEVICE").Fill(Player.NickName, Player.ID)}\n{DeviceInfo.s_DeviceDetailStr}";
        Show();
        // Over a fight time stands still, and the usual moment would never pass.
        PageBody?.Get<Group>()?.Interactable = true;
    }

    /// <summary>What was paused for the console goes on, however it closes.</summary>
    public override int Close(JsonValue? parameter = null)
    {
        var paused = IsOpened && overFight;
        var result = base.Close(parameter);
        if (paused) BattleSystemNew.Instance?.DoPause(false);
        return result;
    }

    // The buttons that others have put on the last group.
    void InitButtonLayoutGroup()
    {
        if (GMContent.Find("Part10") is not { } group) return;
        originButton = group.Children.FirstOrDefault();
        foreach (var entry in Registry.Of<ConsoleButtonAttribute>().OrderBy(entry => ((ConsoleButtonAttribute)entry.Attribute).Place))
            CreateLayoutButton(((ConsoleButtonAttribute)entry.Attribute).Text, (Action)entry.Method!);
        var grid = group.Need<Arrange>();
        var more = new System.Numerics.Vector2(0, (group.Children.Count - 1) / grid.Columns * (grid.Cell.Y + grid.Gap.Y));
        foreach (var part in (Node[])[GMContent, group]) part.NeedBox().Grow(part.NeedBox().Size + more);
    }

    void CreateLayoutButton(string showText, Action cb)
    {
        if (originButton is null) return;
        var made = originButton.Copy(originButton.Parent);
        made.Name = showText;
        FillText(made, "Text", Say(showText));
        SetButtonEventListener(made.Get<Button>(), () =>
        {
            try { cb(); }
            catch (Exception problem)
            {
                Journal.Exception(problem, showText);
                Tell(problem.Message);
            }
        });
    }

    /// <summary>What stands in a field.</summary>
    string Written(string field) => GMContent.Find<Field>(field)?.Text.Trim() ?? "";
    bool Number(string field, out int number) => int.TryParse(Written(field), CultureInfo.InvariantCulture, out number);

    static string Say(string key) => KeywordsMgr.T(key);
    static void Tell(string text) => Line(Say(text));

    static void Line(string text)
    {
        Pages.MessagePopUp(text);
        // Over a fight that waits, toasts wait too.
        if (World.Current.Clock.Scale == 0 && Pages.CurrentPage is UIGMPage { mTip: { } tip }) tip.Text = text;
    }

    /// <summary>Why an order was refused, in the server's words if it has any.</summary>
    static void Refused(string text, int code)
    {
        Pages.ServerErrorMessage(code, out var why, out _);
        Line($"{Say(text)} {why}".Trim());
    }

    /// <summary>Sends an order; its payload is taken over when it was obeyed.</summary>
    static void Order<T>(string method, JsonValue args, Action<T> obeyed, string refused = "添加失败") where T : IRecord, new() =>
        Order(method, args, reply => obeyed(Reading.Record<T>(reply)), refused);
    static void Order(string method, JsonValue args, Action<JsonValue> obeyed, string refused = "添加失败")
    {
        Client.Instance.DesCall(method, args, reply =>
        {
            if (reply.Int(0) == 0) obeyed(reply[1]); else Refused(refused, reply.Int(0));
        });
    }
}
