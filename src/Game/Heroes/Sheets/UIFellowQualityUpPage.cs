namespace Velmora.Game;

/// <summary>A hero as he was, and as he is now.</summary>
[Page(PID_FELLOW_QUALITY_UP, "ui/fellow:FellowUpQualityUI", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIFellowQualityUpPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor mCurFellow = null!;
    [Opened("opentype")] readonly int opentype;
    [Opened("oldCombatPow")] readonly int oldCombatPow;

    public const int OpenStarUp = 1, OpenQualityUp = 2, OpenLevelUp = 3;
    const string frame = "GrpUpQualityUI/";

    [Widget(frame + "Image")] readonly Picture banner = null!;
    [Widget(frame + "GrpUpQualityAnte")] readonly Node before = null!;
    [Widget(frame + "GrpUpQualityAfter")] readonly Node after = null!;

    protected override void FillContent()
    {
        base.FillContent();
        var star = opentype == OpenStarUp;
        if (star) FillImage(banner, "ui/comm/skin", "Text_StarUp");
        FillFellow(before, mCurFellow.Star - (star ? 1 : 0));
        FillFellow(after, mCurFellow.Star);
        FillText(Template, frame + "GrpFighting/NumFightingAnte", oldCombatPow);
        FillText(Template, frame + "GrpFighting/NumFightingAfter", mCurFellow.CompareCombatPower);
        Show();
    }

    void FillFellow(Node card, int stars)
    {
        Looks.Stars(card.Find("StarRank"), stars);
        UIUtility.FillIcon(mCurFellow, card.Find<Picture>("ImgIcon"));
        UIUtility.FillFrame(mCurFellow, card.Find<Picture>("ImgFrame"));
        FillText(card, "LblName", mCurFellow.Name);
    }

    [Click("ImgBlackBg")] void OnClickClose() => Close();
}
