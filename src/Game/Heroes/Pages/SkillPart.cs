using System.Collections;

namespace Velmora.Game;

/// <summary>Four skills. Each tap raises the chosen one at once; the server hears of several together.</summary>
[Template("ui/fellow:SkillPart")]
sealed class SkillPart(UIFellowAttrPage page) : HeroPart(page)
{
    const int count = EnumInfo.PlayerActorSkillInfo.SkillNum, ultimate = EnumInfo.PlayerActorSkillInfo.SeqSkill3, most = 10;
    static readonly string[] awakes = ["", "MSG_FELLOW_QUALITY_BLUE_NEED", "MSG_FELLOW_QUALITY_PURPLE_NEED", ""];

    [Widget("ImgFrameRight/GridContent/Btn{i}", Count = count)] readonly Node[] slots = [];
    [Widget("ImgFrameRight/UpPart/Up")] readonly Node template = null!;

    readonly int[] mSkillSeqs = new int[count];
    Batch<PlayerActor> batch = null!;
    Cells<ItemData> items = null!;
    int mCurSkillSeq, points;

    protected override void Initialize()
    {
        batch = new(count, Send, EID_UI_SKILLUP_REFRESH, TakeBack) { Most = most, Prompt = true };
        items = Cells<ItemData>("ImgFrameRight/GrpSkill/LblNoMax/GrpItem", need => need.ID,
            (cell, need) => CostCell.Fill(cell.Node, need));
        Page.Raises(Body!.Find("ImgFrameRight/GrpSkill/LblNoMax/BtnGo"), OnClickLearnSkill);
        mCurSkillSeq = HeroMarks.ReadySkills(Hero).FirstOrDefault();
        Listen(this, EID_SKILL_POINT_INFO, _ => Refresh());
        // They come with time.
        Page.Each(1, () => { if (points != Roster.SkillPoint) Refresh(); });
        Roster.RequestSkillPointStatus();
    }

    static FellowData Roster => GameMgr.Player.FellowInventory;

    bool HasUltimate => EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(Hero.RoleMarkStr);

    public override bool Settle() => batch?.Flush() == true;
    public override void Changed()
    {
        mCurSkillSeq = HeroMarks.ReadySkills(Hero).FirstOrDefault();
        Array.Clear(mSkillSeqs);
    }

    protected override void Fill()
    {
        foreach (var (seq, slot) in slots.Index())
        {
            slot.Active = seq != ultimate || HasUltimate;
            if (!slot.Active || Hero.GetSkill(seq) is not { } skill) continue;
            var open = Hero.IsSkillUnLocked(seq);
            UIUtility.FillSkill(skill, slot.Find<Picture>("ImgSkill"));
            slot.Find<Picture>("ImgSkill")?.Grey = !open;
            slot.Find("ImgLock")?.Active = !open;
            slot.Find("Select")?.Active = seq == mCurSkillSeq;
            Page.FillText(slot, "LblName", skill.SkillName);
            Page.FillText(slot, "Level", open ? $"Lv.{skill.Level}" : KeywordsMgr.T(awakes[seq]));
        }
        FillSkillInfo();
    }

    void FillSkillInfo()
    {
        const string info = "ImgFrameRight/GrpSkill/";
        points = Roster.SkillPoint;
        if (Hero.GetSkill(mCurSkillSeq) is not { } skill) return;
        var (open, full) = (Hero.IsSkillUnLocked(mCurSkillSeq), Hero.IsMaxSkillLevel(mCurSkillSeq));
        var data = skill.SkillDataInfo;
        Text(info + "LblName", skill.SkillName);
        Text(info + "GrpType/LblType", mCurSkillSeq == ultimate ? GetDamageString(skill) : data.skillSpeDes);
        if (mCurSkillSeq == ultimate)
            UIUtility.FillTarget(Body!.Find<Label>(info + "GrpType/LblTarget"), data);
        else Text(info + "GrpType/LblTarget", data.destinationDesc);
        Text(info + "LblDescribe",
            SkillDesMgr.Instance.GetSkillDes(data.skillId, skill.Level, out _) is { Length: > 0 } words ? words : data.skillDesc);
        Show(info + "LblLock", !open);
        Show(info + "LblMax", open && full);
        Show(info + "LblNoMax", open && !full);
        if (!open || full) return;

        var needed = DataTableMgr.Instance.GetSkillUpTable(Hero.RoleMark)?.data[mCurSkillSeq]?[skill.Level + 1]?.FellowLevel ?? 1;
        var young = Hero.Level < needed;
        var costs = Costs;
        Price(info + "LblNoMax/BtnGo", costs.Find(cost => cost.Type == (int)EItemType.BASE));
        items.Show(costs.Where(cost => cost.Type != (int)EItemType.BASE));
        Show(info + "LblNoMax/BtnGo", !young);
        Show(info + "LblNoMax/BtnNo", young);
        Glow(info + "LblNoMax/BtnGo", points > 0 && Hero.CanSkillUp(mCurSkillSeq, false));
        Text(info + "LblNoMax/LblPoints", KeywordsMgr.T("SKILL_POINTS").Fill(points));
        Text(info + "LblNoMax/BtnNo/Text", KeywordsMgr.T("MSG_FELLOW_LEVEL_NEED").Fill(needed));
    }

    internal static string GetDamageString(BaseSkill skill) => skill.SkillAttributeData.damageType switch
    {
        Damage_Type.Attack_Type_Physic => KeywordsMgr.T("MSG_FELLOW_SKILLINFO_PHYSIC"),
        Damage_Type.Attack_Type_Magic => KeywordsMgr.T("MSG_FELLOW_SKILLINFO_MAGIC"),
        _ => "",
    };

    List<ItemData> Costs => SkillInfo.Instance.GetSkillUpMaterials(Hero.RoleMark, Hero.GetSkill(mCurSkillSeq)?.Level ?? 0, mCurSkillSeq);

    [Click("ImgFrameRight/GridContent/Btn{i}", Count = count)]
    void OnClickSkill(int seq)
    {
        mCurSkillSeq = seq;
        Fill();
    }

    bool OnClickLearnSkill()
    {
        // The answer brings the levels of all skills, so nothing may be added meanwhile.
        if (Page.mbDoingAnim || batch.Sending) return true;
        var seq = mCurSkillSeq;
        if (!Hero.CanSkillUp(seq, true))
        {
            if (Hero.CanNotSkillUpDes is { Length: > 0 } why) UIManager.Instance.MessagePopUp(why);
            return false;
        }
        if (Roster.SkillPoint < 1)
        {
            Roster.OfferSkillPoints();
            return false;
        }
        if (Costs is not { Count: > 0 } costs || !Velmora.Game.Costs.Pay(costs)) return false;
        Roster.TakeSkillPoint();
        Page.Remember();
        Hero.SetSkillLevel(seq, 1);
        Hero.DataDirty = true;
        mSkillSeqs[seq]++;
        SkillDesMgr.Instance.GetSkillDes(Hero.GetSkill(seq)!.Id, mSkillSeqs[seq], out var added);
        // It may go at once, and nothing is left to be told.
        batch.Add(Hero, seq);
        Page.ShowAttrChange();
        Page.FillGrpInfo();
        Fill();
        Page.Run(ShowSkillEffect(slots[seq], added));
        return true;
    }

    int Send(PlayerActor hero, int[] counts)
    {
        var answer = Page.Ask(() => hero.RequestSkillUp(counts));
        if (answer == RPCCallRecord.Sent) Array.Clear(mSkillSeqs);
        return answer;
    }

    void TakeBack(PlayerActor hero, int[] counts)
    {
        for (var seq = 0; seq < count; seq++)
            for (var i = 0; i < counts[seq]; i++)
            {
                hero.SetSkillLevel(seq, -1);
                Roster.TakeBackSkillPoint();
                Velmora.Game.Costs.TakeBack(SkillInfo.Instance.GetSkillUpMaterials(hero.RoleMark, hero.GetSkill(seq)?.Level ?? 0, seq));
            }
        hero.DataDirty = true;
        Array.Clear(mSkillSeqs);
        if (Page.IsDisposed) return;
        Page.FillGrpInfo();
        Refresh();
    }

    IEnumerator ShowSkillEffect(Node slot, string added)
    {
        var hero = Hero;
        Page.ShowEffect("fx_skill_levelup02_prefab", slot, 1);
        yield return Wait.Seconds(0.5f);
        foreach (var text in added.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            if (Hero != hero) yield break;
            var label = template.Copy(template.Parent!, active: true);
            label.Position = label.Position with { X = slot.Position.X };
            Page.FillText(label, "LblProperty", text);
            for (var time = 0f; time < 1 && Hero == hero; time += World.Current.Clock.Delta) yield return null;
            label.Destroy();
        }
    }
}
