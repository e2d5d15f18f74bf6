namespace Velmora.Game;

/// <summary>A famous hero of another captain, with all that he wears and can do.</summary>
[Page(PAGE_ID_RANK_FELLOW_DETAIL, "ui/rank:FellowRankUIPage", Enter.Grow, FillsOnce = true)]
public sealed class UIFellowRankDetailPage : UIBasePage
{
    const string left = "GrpFrame/GrpLeft/", right = "GrpFrame/GrpRight/";
    const int pieces = 6;
    // Life, attack, defence, magic attack, magic defence.
    static readonly int[] attributes = [4, 5, 7, 6, 8];

    PlayerActor? hero;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        hero = FellowRankDataMgr.Instance.SelectDetail;
        if (hero is null) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        var who = hero!;
        ShowModel(who.ID, Template.Find<Picture>(left + "HeroShow/Model"));
        FillText(Template, left + "GrpInfo/GrpName/Text", Quality.Coloured(who));
        UIUtility.FillFellowMark(who, Template.Find<Picture>(left + "GrpInfo/GrpKind0/Image"));
        Template.Find(right + "Treasure/GrpHave")?.Active = who.Gem is not null;
        Template.Find(right + "Treasure/GrpNoHave")?.Active = who.Gem is null;
        if (who.Gem is { } gem)
        {
            Looks.Icon(Template.Find<Picture>(right + "Treasure/GrpHave/ImgMask/ImgSkill"), gem);
            Looks.Frame(Template.Find<Picture>(right + "Treasure/GrpHave/ImgFrame"), gem);
        }
        foreach (var (place, attribute) in attributes.Index())
        {
            FillText(Template, $"{right}GrpAttribute/Item{place}/LblName", PlayerActorUtil.GetAttrName(attribute));
            FillText(Template, $"{right}GrpAttribute/Item{place}/LblValue", (int)Math.Round(who.GetAttr(attribute)));
        }
        for (var place = 0; place < pieces; place++)
        {
            var (slot, piece) = (Template.Find($"{right}GrpEquipment/Equip{place}"),
                who.EquipmentNew?.CurEquipItem.ElementAtOrDefault(place));
            slot?.Find("ImgNo")?.Active = piece is null;
            slot?.Find("ImgEquipment")?.Active = piece is not null;
            if (piece is null) continue;
            Looks.Icon(slot?.Find<Picture>("ImgEquipment/ImgIcon"), piece);
            Looks.Frame(slot?.Find<Picture>("ImgEquipment/ImgFrame"), piece);
            FillText(slot, "ImgEquipment/LblNumberLevel", piece.EquipLevel);
            if (slot?.Find("ImgEquipment") is { } thing) ItemCell.Tap(thing, () => UIMessage.Instance.ShowDetailInfo(piece, thing));
        }
        for (var place = 0; place < 4; place++)
        {
            if (Template.Find($"{right}GrpSkill/Skill{place}") is not { } slot) continue;
            var skill = who.SkillInSeq.ElementAtOrDefault(place);
            slot.Active = skill is not null;
            if (skill is null) continue;
            UIUtility.FillSkill(skill, slot.Find<Picture>("ImgMask/ImgSkill"));
            FillText(slot, "LblLevel", skill.Level > 0 ? $"Lv.{skill.Level}" : KeywordsMgr.T("MSG_NO_ACTIVE"));
            SetButtonEventListener(slot.Get<Button>(), () => Pages.ShowSkillInfo(skill, this, slot.Position, slot, false));
        }
        Show();
    }

    /// <summary>Until he has come, there is his picture.</summary>
    void ShowModel(int id, Picture? place)
    {
        Looks.Put(place, "res/heropaint", $"role-{id}", null);
        PlayerActorExtend.LoadHeroShowByID(id, PageID, model =>
        {
            if (model is null || IsDisposed || place?.Node.Get<LivePortrait>() is not { } live) { model?.Destroy(); return; }
            place.Sprite = null;
            live.Show(model, "Showidle", 0, before: 0);
        });
    }
}
