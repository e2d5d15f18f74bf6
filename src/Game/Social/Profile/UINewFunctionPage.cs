namespace Velmora.Game;

/// <summary>Something new can be done from now on. The scripts say what.</summary>
[Page(PAGE_ID_NEW_FUNCTION, "ui/pages:NewFunctionUIPage", Enter.Grow, Leave.AtOnce, IsNotify = true)]
public sealed class UINewFunctionPage : UIBasePage
{
    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }

    [Click("BtnClose")] void OnClickClose() => Close();
}
