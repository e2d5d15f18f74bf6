/*
 * Resets one side of a hero (level, quality, skills or potential) and previews the items that come
 * back. Two choices drive the page: mResetFunc, set by the toggles, and mbUseDiamond, flipped
 * between the free and the paid way; each change runs FillAll, which redraws price and refund from
 * the hero's ResetData. Opening the page asks for the refund data, and no reset is sent until
 * OnData has noted its arrival. The answer to a reset comes back as an event, and OnReset then
 * redraws and shows the rewards.
 */
using static Velmora.Game.PlayerActorResetData;

namespace Velmora.Game;

/// <summary>A hero begins again with one thing, and gets back what it had cost: a share for nothing, or all of it for glints.</summary>
[Page(PAGE_ID_FELLOW_RESET, "ui/fellow:FellowFreshUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowResetPage : UIBasePage
{
    [Opened("fellowID")] readonly HeroPlayerActor mCurActor = null!;

    const int free = 1, paid = 2;

    /// <summary>
    /// Skills have no arm of their own in the switches of FillAll and HasGrown but fall into the
    /// default, so a kind added here without its own arms would be treated as skills.
    /// </summary>
    static readonly (string Toggle, int Kind)[] kinds = [("BtnLevel", ResetTypeLevel), ("BtnQuality", ResetTypeQuality),
        ("BtnSkill", ResetTypeSkill), ("BtnPotential", ResetTypePotential)];

    [Widget("ImgFrame")] readonly Node frame = null!;

    Cells<ItemStruct> items = null!;
    int mResetFunc = ResetTypeLevel;
    /// <summary>
    /// mbGotResetInfo goes up with the first good reply and stays up while the page lives; it tells
    /// an empty refund from one not yet known.
    /// </summary>
    bool mbUseDiamond, mbGotResetInfo;

    protected override void InitializePage()
    {
        base.InitializePage();
        items = Cells<ItemStruct>("ImgFrame/GrpItem/Mask/GridContent", item => item, (cell, item) =>
        {
            UIUtility.FillIcon(item.ID, cell["ImgItem"]?.Get<Picture>());
            Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), VirtualItem.Creator(item.ID, item.Type, item.Count));
            cell.Text("LblAmount", ShortNumber.Thousands(item.Count));
            cell.Tap("ImgItem", () => UIMessage.Instance.ShowDetailInfoByID(item.ID, cell.Node));
        });
        foreach (var (toggle, kind) in kinds) SetToggleEventListener(frame.Find<Toggle>("GrpChoose/" + toggle), on =>
        {
            // The toggle that goes off calls this too; without the test it could overwrite the
            // choice just made.
            if (on) Choose(kind);
        });
        Listen(this, EID_FELLOW_RESET_DATA, e => { if (e.Code == 0) OnData(); });
        Listen(this, EID_FELLOW_RESET, e => { if (e.Code == 0) OnReset(); });
        // The last tales and lessons may still be on their way.
        foreach (var grown in (int[])[EID_USE_POTION, EID_UI_SKILLUP_REFRESH, EID_FELLOW_POTENTIAL_ACTIVE])
            Listen(this, grown, _ => Learn());
        // Asked only after the listeners stand, so that the reply finds them.
        Learn();
    }

    void Learn() => Ask(() => mCurActor.ResetData.RequestBackData(0));

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        HeroCard.Fill(frame.Find("Fellow/GrpFellow/Item"), mCurActor);
        UIUtility.FillFellowName(mCurActor, frame.Find<Label>("Fellow/GrpFellow/Item/LblName"));
        frame.Find("NoDamage/Checkmark")?.Active = mbUseDiamond;
        frame.Find("BtnFresh")?.Active = mbUseDiamond;
        frame.Find("BtnFreshFree")?.Active = !mbUseDiamond;
        FillText(frame, "BtnFresh/Amount", Toned.Price(mCurActor.ResetData.GetDataBackCost(mResetFunc), Player.Credit));
        var data = mCurActor.ResetData;
        // The getters take the opposite of the flag: true asks for the free share, false for the
        // paid refund.
        var back = mResetFunc switch
        {
            ResetTypeQuality => data.GetQualityBackData(!mbUseDiamond),
            ResetTypeLevel => data.GetLevelBackData(!mbUseDiamond),
            ResetTypePotential => data.GetPotentialBackData(!mbUseDiamond),
            _ => data.GetSkillBackData(!mbUseDiamond),
        };
        // Entries with a count of 0 are dropped first, so counts of 0, 3 and 0 make one cell, and
        // an empty grid means that nothing comes back. "Nothing" therefore has to be decided after
        // Show.
        items.Show(back.Where(item => item.Count > 0));
        frame.Find("Nothing")?.Active = mbGotResetInfo && items.Items.Count == 0;
    }

    void Choose(int kind)
    {
        mResetFunc = kind;
        FillAll();
    }

    [Click("ImgFrame/NoDamage/BtnChoose")]
    void OnClickChoose()
    {
        mbUseDiamond = !mbUseDiamond;
        FillAll();
    }

    void OnData()
    {
        mbGotResetInfo = true;
        FillAll();
    }

    /// <summary>
    /// Level and quality begin at 1, so 1 has nothing to give back and 2 has. A hero without
    /// potential data counts as not grown.
    /// </summary>
    bool HasGrown => mResetFunc switch
    {
        ResetTypeQuality => mCurActor.Quality > 1,
        ResetTypeLevel => mCurActor.Level > 1,
        ResetTypePotential => mCurActor.PotentialData?.IsNeedReset() == true,
        _ => mCurActor.IsNeedResetSkill(),
    };

    [Click("ImgFrame/BtnFresh")] void OnClickPaid() => OnClickReset(paid);
    [Click("ImgFrame/BtnFreshFree")] void OnClickFree() => OnClickReset(free);

    void OnClickReset(int mode)
    {
        // The order matters: first the data must be there, then something to reset, and only then
        // does the price count, for the paid way alone. Credit equal to the cost is enough: with a
        // cost of 100, 100 sends the request and 99 offers glints.
        if (!mbGotResetInfo) return;
        if (!HasGrown) Pages.MessagePopUp(KeywordsMgr.T("MSG_FELLOW_NORESET"));
        else if (mode == paid && Player.Credit < mCurActor.ResetData.GetDataBackCost(mResetFunc)) UITipsMgr.Instance.OfferGlints();
        else AskAndWait(() => mCurActor.RequestReset(mResetFunc, mode));
    }

    void OnReset()
    {
        FillAll();
        // The popup disposes of what it is given.
        if (mCurActor.ResetRewards.Count == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_FELLOW_RESET_SUCCESS"));
        else Pages.MessagePopupGet(mCurActor.ResetRewards.Select(item => VirtualItem.Creator(item.ID, item.Type, item.Count)));
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        // The reply to a request under way may not come any more, so the hero's mark is taken back
        // here rather than left waiting for it.
        mCurActor.IsRequesting = false;
    }
}
