namespace Velmora.Game;

// What the chosen hero is worth, and what the last change has brought.
partial class UITeamChoosePage
{
    const string detail = middle + "GrpDetail/";
    const string list = detail + "Mask/List/";

    [Widget(middle + "GrpDetail")] readonly Node grpDetail = null!;
    [Widget(detail + "Mask")] readonly ScrollArea mask = null!;
    [Widget(detail + "BtnHero")] readonly Node btnHero = null!;
    [Widget(detail + "Mask/List/GrpSkill/Skill{i}", Count = 4)] readonly Node[] skills = [];
    [Widget(list + "GrpAttribute")] readonly Node grpAttribute = null!;
    [Widget(list + "TitleAttribute/BtnInfo/Text")] readonly Label lblAll = null!;
    [Widget(middle + "GrpFellowUp")] readonly Button btnGrow = null!;

    Cells<RelationItem> relations = null!;
    Cells<int> attributes = null!;
    Cells<AdjutantCabinItem> cabins = null!;
    bool all;

    // In the order in which players ask for them. All others follow them when they are asked for.
    static readonly int[] shownAttributes = [PlayerActor.Attr_Life, PlayerActor.Attr_Attack, PlayerActor.Attr_MagicAttack,
        PlayerActor.Attr_Defense, PlayerActor.Attr_MagicDefense, PlayerActor.Attr_Power, PlayerActor.Attr_Agility,
        PlayerActor.Attr_Intelligence, PlayerActor.Attr_Crit];
    static readonly int[] allAttributes = [.. shownAttributes,
        .. Enumerable.Range(1, PlayerActor.s_AttrNum).Except(shownAttributes).Where(id => PlayerActorUtil.GetAttrName(id) != "")];
    const float margin = 12, attributeHeight = 32;
    const int columns = 3;

    [Click(list + "TitleAttribute/BtnInfo")]
    void OnClickChangeGrpAttr()
    {
        all = !all;
        FillAttributes();
    }

    void FillAttributes()
    {
        var ids = all ? allAttributes : shownAttributes;
        lblAll.Text = KeywordsMgr.T(all ? "MSG_ATTRIBUTES_MAIN" : "MSG_ATTRIBUTES_ALL");
        attributes.Show(ids);
        grpAttribute.Box!.Height = margin + attributeHeight * ((ids.Length + columns - 1) / columns);
    }

    void FillFellowAttr()
    {
        grpDetail.Active = Hero is not null;
        FillGrowButton();
        if (Hero is not { } hero) return;
        UIUtility.FillFellowMainType(hero, grpDetail.Find<Picture>("ImgTrait"));
        FillText(grpDetail, "LblTrait", hero.SpesialDes);
        HeroSheet.Grades(grpDetail.Find("Mask/List/GrpStyle"), hero);
        FillAttributes();
        foreach (var (i, node) in skills.Index()) FillSkill(node, hero, Sequence(i));
        FillCabins(hero);
        var bonds = hero.FellowRelation?.CurRelationItems ?? [];
        grpDetail.Find("Mask/List/TitleRelation")?.Active = bonds.Count > 0;
        relations.Show(bonds);
        FillText(grpDetail, "Mask/List/LblStory", hero.Description);
        if (IsOwn) RedPointMgr.Put(btnHero, ERD_FELLOW_ITEM_IN_TEAM, hero.ID);
    }

    void FillAttribute(Cell cell, int id)
    {
        cell.Text("LblName", PlayerActorUtil.GetAttrName(id));
        cell.Text("LblValue", HeroSheet.Number(Hero!, id));
    }

    void FillCabins(PlayerActor hero)
    {
        var open = !IsOwn || Player.FunctionOpen.CheckFunction(FunctionID.Adjutant);
        grpDetail.Find("Mask/List/GrpAdjutant")?.Active = open;
        grpDetail.Find("Mask/List/GrpMaster")?.Active = open;
        grpDetail.Find("Mask/List/LblAdjutantOpens")?.Active = !open;
        if (!open)
        {
            FillText(grpDetail, "Mask/List/LblAdjutantOpens", Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.Adjutant));
            return;
        }
        FillText(grpDetail, "Mask/List/GrpMaster/BtnTrain/Text",
            KeywordsMgr.T("MSG_MASTER_ADJUTANT_TRAIN_LEVEL").Fill(hero.AdjutantData?.CurrentTrainMasterLevel ?? 0));
        FillText(grpDetail, "Mask/List/GrpMaster/BtnStar/Text",
            KeywordsMgr.T("MSG_MASTER_ADJUTANT_STAR_LEVEL").Fill(hero.AdjutantData?.CurrentStarMasterLevel ?? 0));
        cabins.Show(hero.AdjutantData?.CurAdjutantCabinItems?.OfType<AdjutantCabinItem>() ?? []);
    }

    void OpenSteps(int type)
    {
        if (Hero is not { } hero) return;
        var wanted = new JsonValue { ["fellowID"] = hero.ID, ["type"] = type };
        if (!IsOwn) wanted["fellow"] = JsonValue.Live(hero);
        Pages.OpenOverlapPage(PAGE_ID_STAR_TRAINING_MASTER, wanted);
    }
    [Click(detail + "Mask/List/GrpMaster/BtnTrain")] void OnClickTrainMaster() => OpenSteps(FellowAdjutant.MASTER_TYPE_TRAIN);
    [Click(detail + "Mask/List/GrpMaster/BtnStar")] void OnClickStarMaster() => OpenSteps(FellowAdjutant.MASTER_TYPE_STAR);

    void FillCabin(Cell cell, AdjutantCabinItem cabin)
    {
        cell.Show("ImgCabin", cabin.AdjutantFellow is null);
        UIUtility.FillCabinBg(cabin, cell["ImgCabin"]?.Get<Picture>());
        cell.Show("ImgNo", IsOwn && cabin.AdjutantFellow is null && Player.FellowInventory.GetFreeFellowNum() > 0);
        cell.Show("GrpFellow", cabin.AdjutantFellow is not null);
        HeroCard.Fill(cell["GrpFellow"], cabin.AdjutantFellow);
        if (cabin.AdjutantFellow is { } mate) cell.Text("LblName", Quality.Coloured(mate));
        else UIUtility.FillCabinName(cabin, cell["LblName"]?.Get<Label>());
        cell.Text("LblGives", cabin.AdjutantFellow is null ? KeywordsMgr.T("MSG_ADJUTANT_PALYER_IS_NULL")
            : $"<color={ColorInfo.green}>{Gives(cabin.CurrentAttribute)}</color>");
        cell.Tap(() =>
        {
            if (IsOwn)
                Pages.OpenOverlapPage(PAGE_ID_ADJUTANT_APPOINTMENT_INFO, new() { ["fellowID"] = Hero!.ID, ["cabinIndex"] = cell.Index });
        });
    }

    static string Gives(AttributeStruct bonus) =>
        $"{bonus.Name} +{(bonus.IsShare ? $"{bonus.AttributeValue / 100f:0.0}%" : bonus.AttributeValue)}";

    // The ultimate comes first; only great heroes have one.
    static int Sequence(int index) => index == 0 ? 3 : index - 1;
    void FillSkill(Node node, PlayerActor hero, int sequence)
    {
        var skill = hero.GetSkill(sequence);
        node.Active = skill is not null && (sequence != 3 || EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(hero.RoleMarkStr));
        if (skill is null) return;
        UIUtility.FillSkill(skill, node.Find<Picture>("ImgSkill"));
        node.Find<Picture>("ImgSkill")?.Grey = skill.Level < 1;
        FillText(node, "LblName", skill.SkillName);
        FillText(node, "LblLv", UIUtility.SkillLevel(skill));
        SetButtonEventListener(node.Get<Button>(), () => Pages.ShowSkillInfo(skill, this, node.Position, node, false));
    }

    void FillRelation(Cell cell, RelationItem bond)
    {
        BondLook.Plate(this, cell.Node, bond);
        if (IsTopPage)
        {
            if (bond is { IsNew: true, IsActivated: true } && IsOwn) ShowEffect("EFX_jiban_light_prefab", cell.Node, 1.5f);
            bond.IsNew = false;
        }
        if (IsOwn) RedPointMgr.Put(cell.Node, EID_RELATION_CAN_ACTIVE, bond.FellowID, bond.RelationItemID, scale: 0.6f);
        cell.Tap(() => OnClickShowRelation(bond.Fellow));
    }

    void OnClickShowRelation(PlayerActor hero)
    {
        var wanted = new JsonValue { ["ID"] = hero.ID };
        if (!IsOwn) wanted["fellow"] = JsonValue.Live(hero);
        Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION, wanted);
    }

    static readonly (int Mark, string Name, int Page)[] growth =
        [(ERD_FELLOW_START_UP, "Star", 1), (ERD_FELLOW_QUALITY_UP, "Quality", 0), (ERD_FELLOW_LEVEL_UP, "Level", 0)];

    /// <summary>Says what is due, one thing at a time.</summary>
    void FillGrowButton()
    {
        var due = IsOwn && Hero is { } hero ? Array.FindIndex(growth, way => RedPointMgr.Lit(way.Mark, hero.ID)) : -1;
        btnGrow.Node.Active = due >= 0;
        foreach (var (i, way) in growth.Index()) btnGrow.Node.Find(way.Name)?.Active = i == due;
        if (due >= 0) SetButtonEventListener(btnGrow, () => OpenHero(growth[due].Page));
    }

    void OpenHero(int part)
    {
        if (Hero is { } hero) Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = hero.ID, ["opentype"] = part });
    }
    [Click(detail + "BtnHero")] void OnClickStrengthenHero() => OpenHero(0);
}
