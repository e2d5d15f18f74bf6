namespace Velmora.Game;

/// <summary>One of the own crew, as the crew book has him.</summary>
[Page(PAGE_ID_FELLOW_INFO, "ui/fellow:FellowInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowInfoPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor mCurActor = null!;

    const string list = "ImgDetailBG/Mask/List/";

    [Widget("GrpFrame")] readonly Node frame = null!;

    Cells<RelationItem> bonds = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        bonds = Cells<RelationItem>("GrpFrame/" + list + "GrpRelation/Relation", bond => bond.RelationItemID, (cell, bond) =>
        {
            BondLook.Plate(this, cell.Node, bond);
            cell.Tap(OnClickShowRelation);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillInfo();
        FillAttributeInfo();
        Show();
    }

    void FillInfo()
    {
        UIUtility.FillFellowMark(mCurActor, frame.Find<Picture>("ImgInfoBG/GrpInfo/GrpKind0/Image"));
        HeroSheet.Name(frame.Find<Label>("ImgInfoBG/GrpInfo/GrpName/Text"), mCurActor);
        UIUtility.FillGetFellowScrollPaintByFellow(frame.Find<Picture>("HeroPaint"), mCurActor);
        UIUtility.FillFellowMainAttributeIcon(mCurActor, frame.Find<Picture>("GrpTrait/ImgKind0"));
        FillText(frame, "GrpTrait/LblKind0", UIUtility.GetMainAttrText(mCurActor));
        HeroSheet.Traits(frame.Find("GrpTrait"), mCurActor, "ImgKind1", "LblKind1", "ImgKind2", "LblKind2");
        HeroSheet.Grades(frame.Find(list + "GrpAttribute/GrpLevel"), mCurActor);
        HeroSheet.OwnGear(frame.Find(list + "GrpEquip"), "List/Equip", "ImgEquip", mCurActor,
            (id, at) => UIMessage.Instance.ShowDetailInfoByID(id, at));
        FillText(frame, list + "GrpStory/GrpStory/LblStory", mCurActor.Description);
        var all = mCurActor.FellowRelation?.CurRelationItems ?? [];
        frame.Find(list + "GrpRelation")?.Active = all.Count > 0;
        bonds.Show(all);
    }

    void FillAttributeInfo()
    {
        UIUtility.FillFellowMainType(mCurActor, frame.Find<Picture>("Image/GrpKind/GrpLogo/Image"));
        FillText(frame, "Image/GrpKind/GrpName/Text", mCurActor.SpesialDes);
        HeroSheet.Numbers(frame.Find("ImgAttributeBG/AttributeUp"), mCurActor, PlayerActor.Attr_Power);
        HeroSheet.Numbers(frame.Find("ImgAttributeBG/AttributeDown"), mCurActor);
    }

    [Click("GrpFrame/" + list + "GrpRelation/GrpTitle/BtnInfo")]
    void OnClickShowRelation() => Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION, new() { ["ID"] = mCurActor.ID });
    [Click("GrpFrame/BtnClose")] void OnClickClose() => Close();
}
