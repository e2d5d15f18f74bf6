namespace Velmora.Game;

// What the chosen hero is worth, and what the last change has brought.
partial class UITeamChoosePage
{
    const string detail = middle + "GrpDetail/";
    const int mostChanges = 6;

    [Widget(middle + "GrpDetail")] readonly Node grpDetail = null!;
    [Widget(detail + "Mask")] readonly ScrollArea mask = null!;
    [Widget(detail + "BtnHero")] readonly Node btnHero = null!;
    [Widget(detail + "Mask/List/GrpSkill/Skill{i}", Count = 4)] readonly Node[] skills = [];
    [Widget(middle + "GrpFellowUp")] readonly Button btnGrow = null!;
    [Widget(middle + "GrpPropertyChange")] readonly Node change = null!;

    Cells<RelationItem> relations = null!;
    Cells<int> attributes = null!;
    Cells<AdjutantCabinItem> cabins = null!;
    /// <summary>Of the line-up, as it was last shown.</summary>
    int power;

    // In the order in which players ask for them.
    static readonly int[] shownAttributes = [PlayerActor.Attr_Life, PlayerActor.Attr_Attack, PlayerActor.Attr_MagicAttack, PlayerActor.Attr_Defense, PlayerActor.Attr_MagicDefense, PlayerActor.Attr_Power, PlayerActor.Attr_Agility, PlayerActor.Attr_Intelligence, PlayerActor.Attr_Crit];

    void FillFellowAttr()
    {
        grpDetail.Active = Hero is not null;
        FillGrowButton();
        if (Hero is not { } hero) return;
        FillText(grpDetail, "LblTrait", hero.SpesialDes);
        attributes.Show(shownAttributes);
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
        cell.Text("LblValue", Stat.Amount(id, Hero!.GetAttr(id) / (EquipAttributeDate.IsPercent(id) ? EquipAttributeDate.Factor : 1)).TrimStart('+'));
    }

    void FillCabins(PlayerActor hero)
    {
        var open = !IsOwn || Player.FunctionOpen.CheckFunction(FunctionID.Adjutant);
        grpDetail.Find("Mask/List/TitleAdjutant")?.Active = open;
        grpDetail.Find("Mask/List/GrpAdjutant")?.Active = open;
        grpDetail.Find("Mask/List/GrpMaster")?.Active = open && IsOwn;
        FillText(grpDetail, "Mask/List/GrpMaster/BtnTrain/Text", KeywordsMgr.T("MSG_MASTER_ADJUTANT_TRAIN_LEVEL").Fill(hero.AdjutantData?.CurrentTrainMasterLevel ?? 0));
        FillText(grpDetail, "Mask/List/GrpMaster/BtnStar/Text", KeywordsMgr.T("MSG_MASTER_ADJUTANT_STAR_LEVEL").Fill(hero.AdjutantData?.CurrentStarMasterLevel ?? 0));
        cabins.Show(hero.AdjutantData?.CurAdjutantCabinItems?.OfType<AdjutantCabinItem>() ?? []);
    }

    void OpenSteps(int type) { if (Hero is { } hero) Pages.OpenOverlapPage(PAGE_ID_STAR_TRAINING_MASTER, new() { ["fellowID"] = hero.ID, ["type"] = type }); }
    [Click(detail + "Mask/List/GrpMaster/BtnTrain")] void OnClickTrainMaster() => OpenSteps(FellowAdjutant.MASTER_TYPE_TRAIN);
    [Click(detail + "Mask/List/GrpMaster/BtnStar")] void OnClickStarMaster() => OpenSteps(FellowAdjutant.MASTER_TYPE_STAR);

    void FillCabin(Cell cell, AdjutantCabinItem cabin)
    {
        cell.Show("ImgNo", IsOwn && cabin.AdjutantFellow is null);
        cell.Show("GrpFellow", cabin.AdjutantFellow is not null);
        HeroCard.Fill(cell["GrpFellow"], cabin.AdjutantFellow);
        cell.Text("LblName", Quality.Coloured(cabin.Name + cabin.LevelName, cabin.Quailty));
        cell.Tap(() => { if (IsOwn) Pages.OpenOverlapPage(PAGE_ID_ADJUTANT_APPOINTMENT_INFO, new() { ["fellowID"] = Hero!.ID, ["cabinIndex"] = cell.Index }); });
    }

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
        FillText(node, "LblLv", skill.Level < 1 ? "" : $"{skill.Level}");
        SetButtonEventListener(node.Get<Button>(), () => Pages.ShowSkillInfo(skill, this, node.Position, node, false));
    }

    void FillRelation(Cell cell, RelationItem bond)
    {
        cell.Text("Name", bond.IsActivated ? $"<color=#f8ac18>{bond.Name}</color>" : bond.Name);
        Looks.Put(cell.Node.Get<Picture>(), "res/atlas_relation", !bond.IsActivated ? "fellow_relation_off" : bond.Class == RelationItem.CLASS_S ? "fellow_relationS_on" : "fellow_relationA_on");
        if (IsOwn) RedPointMgr.Put(cell.Node, EID_RELATION_CAN_ACTIVE, bond.FellowID, bond.RelationItemID, scale: 0.6f);
        cell.Tap(() => OnClickShowRelation(bond.Fellow));
    }

    void OnClickShowRelation(PlayerActor hero)
    {
        var wanted = new JsonValue { ["ID"] = hero.ID };
        if (!IsOwn) wanted["fellow"] = JsonValue.Live(hero);
        Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION, wanted);
    }

    static readonly (int Mark, int Page)[] growth = [(ERD_FELLOW_START_UP, 1), (ERD_FELLOW_QUALITY_UP, 0), (ERD_FELLOW_LEVEL_UP, 0)];

    void FillGrowButton()
    {
        var way = IsOwn && Hero is { } hero ? Array.FindIndex(growth, way => RedPointMgr.Lit(way.Mark, hero.ID)) : -1;
        btnGrow.Node.Active = way >= 0;
        if (way >= 0) SetButtonEventListener(btnGrow, () => OpenHero(growth[way].Page));
    }

    void OpenHero(int part) { if (Hero is { } hero) Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = hero.ID, ["opentype"] = part }); }
    [Click(detail + "BtnHero")] void OnClickStrengthenHero() => OpenHero(0);

    /// <summary>Tells by how much the line-up has become stronger or weaker.</summary>
    /// <param name="attributes">By how much the hero's attributes have changed; without it, as he remembers it.</param>
    void ShowChange(IEnumerable<KeyValuePair<int, float>>? attributes = null)
    {
        var before = power;
        power = Team?.CombatPower ?? 0;
        var gains = (attributes ?? Hero?.CurDeltaAttrs ?? []).Take(mostChanges).ToArray();
        Refresh();
        if (power == before && gains.Length == 0) return;
        change.Find("GrpFighting")?.Active = power != before;
        FillText(change, "GrpFighting/Row/Value", Signed(power - before));
        changes.Show(gains);
        ReActiveGoForTime(change, 2.4f);
    }
    static string Signed(int by) => by > 0 ? $"<color={ColorInfo.green}>+{by}</color>" : $"<color={ColorInfo.red}>{by}</color>";
}
