namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

/// <summary>Gold, diamonds and stamina, for pages without a bar: <c>new UIComTopPanel(this).Show(corner)</c>.</summary>
[Template("ui/pages:TopPanel")]
public sealed class UIComTopPanel(UIBasePage page) : UIBasePanel(page)
{
    [Widget("grpGold/Text")] readonly Label gold = null!;
    [Widget("grpCredits/Text")] readonly Label credits = null!;
    [Widget("grpTiLi/Text")] readonly Label stamina = null!;

    protected override void Initialize() => Listen(this, EID_UI_REFRESH, _ => Refresh());
    protected override void Fill() =>
        (gold.Text, credits.Text, stamina.Text) = ($"{Player.Gold}", $"{Player.Credit}", $"{Player.CurrentStamina}");
}

/// <summary>A row of buttons that an arrow sends away and calls back.</summary>
[Template("ui/pages:MainButtonPanel")]
public sealed class UIComMainButtonPanel(UIBasePage page) : UIBasePanel(page)
{
    [Widget("grpButton")] readonly Animator row = null!;
    bool mbMove2Down = true;

    [Click("grpArrow")]
    void OnClickButtonArrow()
    {
        row.Trigger(mbMove2Down ? "arrowDown" : "arrowUp");
        mbMove2Down = !mbMove2Down;
    }
}
