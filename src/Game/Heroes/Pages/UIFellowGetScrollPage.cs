namespace Velmora.Game;

/// <summary>Announces a hero with his painting; one who is aboard already is met again. It goes on by itself.</summary>
[Page(PAGE_ID_FELLOW_GET_SCROLL, "ui/fellow:GetHeroScrollUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIFellowGetScrollPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor? mCurFellow;
    [Opened("known")] readonly bool known;

    const float seen = 3, seenAgain = 1.5f;

    [Widget("ImgFrame/HeroPaint")] readonly Picture painting = null!;
    [Widget("ImgFrame/Name")] readonly Label lblName = null!;
    [Widget("ImgFrame/SAB")] readonly Picture mark = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        EventMgr.Raise(EID_FELLOW_GET_SCROLL_OPEN, 0);
        if (mCurFellow is null) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (mCurFellow is null) { Close(); return; }
        UIUtility.FillGetFellowScrollPaintByFellow(painting, mCurFellow);
        UIUtility.FillGetFellowSABByFellow(mark, mCurFellow);
        lblName.Text = mCurFellow.Name;
        if (known) FillText(Template, "ImgFrame/Ribbon/Text", KeywordsMgr.T("FELLOW_MET_AGAIN"));
        Show();
        Template.Get<Animator>()?.Play(mCurFellow.RoleMark > 1 ? "GetHeroScroll" : "GetHeroScrollA");
        Run(DoEffect());
        Later(known ? seenAgain : seen, OnCloseButtonClick);
    }

    System.Collections.IEnumerator DoEffect()
    {
        yield return Wait.Seconds(0.5f);
        ShowEffect("EFX_getheroscroll_prefab", painting.Node.Parent, 0.8f);
        yield return Wait.Seconds(1 / 3f);
        ShowEffect("EFX_getheroscroll_1_prefab", painting.Node.Parent, 0.8f);
    }

    [Click("BtnBack")]
    void OnCloseButtonClick()
    {
        EventMgr.Raise(EID_FELLOW_GET_SCROLL_CLOSE, 0);
        Close();
    }
}
