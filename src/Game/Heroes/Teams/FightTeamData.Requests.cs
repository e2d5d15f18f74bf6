using Velmora.Wire;

namespace Velmora.Game;

// Changes happen after the server has accepted them, one at a time. 0 is "sent"; without a line-up nothing is.
partial class FightTeamData
{
    readonly Gate list = new(opensOnLoss: true), change = new(opensOnLoss: true);

    public bool IsRequesting { get => change.Busy; set => change.Busy = value; }
    public bool Requesting { get => IsRequesting; set => IsRequesting = value; }

    public void RequestTeamInfo()
    {
        if (GotTeamInfo) Gate.Known(EID_FTEAM_REQUESTINFO);
        else list.Send("team_list", null, reply => Take(reply, pushed: false), mode: BodyMode.Xor, ended: code =>
        {
            Player.FellowInventory.Sort();
            EventMgr.Raise(EID_FTEAM_REQUESTINFO, code);
        });
    }

    public void SwitchActiveTeamPrefab(int id)
    {
        if (CurrentActiveTeamPrefab is null) return;
        change.Send("active_team", [id], _ =>
        {
            Player.FightPowerDirty = true;
            // The server may have sent the list again before it answered.
            if (CurrentActiveTeamPrefab?.TeamIndex == id) return;
            CurrentActiveTeamPrefab?.SetActive(false);
            // Who serves in the line-up that comes is told with the list.
            foreach (var member in CurrentActiveTeamPrefab?.Members ?? []) member.CloseCabins();
            CurrentActiveTeamPrefab = FightTeamPrefabs.ElementAtOrDefault(id);
            CurrentActiveTeamPrefab?.SetActive(true);
        }, done: EID_FTEAM_TEAMSWITCH, mode: BodyMode.Xor);
    }

    /// <param name="actorId">Comes in; 0 for nobody.</param>
    /// <param name="prevActorId">Leaves; 0 for nobody.</param>
    public void SwitchTeamMember(int actorId, int prevActorId)
    {
        if (change.Busy || CurrentActiveTeamPrefab is not { } team) return;
        var (comes, leaves) = (Hero(actorId), Hero(prevActorId));
        comes?.SaveCurrentAttr();
        leaves?.SaveCurrentAttr();
        change.Send<ProtoSimpleGetItem>("edit_team_fellow", [team.TeamIndex, actorId, prevActorId], reply =>
        {
            CurrentActiveTeamPrefab?.SwitchMember(actorId, prevActorId);
            Player.GemMgr.ResetGemItemsSort();
            comes?.SaveCurrentAttr();
            leaves?.SaveCurrentAttr();
            Intake.Apply(reply.items);
        }, ended: code => EventMgr.Raise(EID_FTEAM_FELLOWSWITCH, $"{code}|{prevActorId}|{actorId}"));
    }

    /// <summary>Somebody new steps into a place that is free: whoever has too few people wants her beside him.</summary>
    internal void Welcome(int hero)
    {
        if (Hero(hero) is null || IsMember(hero) || CurrentActiveTeamPrefab is not { } team
            || !team.TeamActors.Index().Any(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place.Index))) return;
        SwitchTeamMember(hero, 0);
        UIManager.Instance.MessagePopUp(KeywordsMgr.T("TEAM_WELCOME").Fill(DataTableMgr.Instance.GetRoleTable(hero)?.Name));
    }

    public void SetCaptain(int actorId)
    {
        if (CurrentActiveTeamPrefab is { } team)
            change.Send("set_chapter", [team.TeamIndex, actorId], _ => CurrentActiveTeamPrefab?.SetCaptain(actorId, true),
                done: EID_FTEAM_SETCAPTAIN, mode: BodyMode.Xor);
    }

    /// <param name="equipId">Put on; 0 for none.</param>
    /// <param name="prevEquipId">Taken off; 0 for none.</param>
    public int SwitchActorEquipment(int actorId, long equipId, long prevEquipId)
    {
        if (change.Busy || CurrentActiveTeamPrefab is not { } team) return RPCCallRecord.Busy;
        var hero = Hero(actorId);
        hero?.SaveCurrentAttr();
        if (hero?.EquipmentNew is { } worn) worn.BeforeMasterLevel = worn.CurrentMasterLevel;
        return change.Send("edit_fellow_equip", [team.TeamIndex, actorId, equipId, prevEquipId], _ =>
        {
            CurrentActiveTeamPrefab?.SwitchActorEquipment(actorId, equipId, prevEquipId);
            hero?.CalcDeltaAttr();
        }, ended: code =>
        {
            EventMgr.Raise(EID_FTEAM_EQUIPMENTSWITCH, new object[] { code, equipId, prevEquipId });
            EventMgr.Raise(EID_UI_INVENTORY_REFRESH, code);
        });
    }

    /// <param name="gemId">0 takes the gem off.</param>
    public int SwitchActorGem(int actorId, long gemId, long prevGemId)
    {
        if (CurrentActiveTeamPrefab is not { } team) return RPCCallRecord.Busy;
        return change.Send("edit_treasure", [team.TeamIndex, actorId, gemId, prevGemId], _ =>
        {
            CurrentActiveTeamPrefab?.EquipGem(actorId, gemId);
            if (Hero(actorId) is { } hero)
            {
                hero.DataDirty = true;
                hero.SaveCurrentAttr();
            }
            EventMgr.Raise(EID_UI_INVENTORY_REFRESH, 0);
        }, done: EID_EQUIP_GEM_SUCCESS, mode: BodyMode.Xor);
    }

    /// <summary>What another piece would change in the power of the line-up.</summary>
    public int GetFightChange(int actorId, long equipId, long prevEquipId)
    {
        if (Shown is not { } team) return 0;
        var before = team.CombatPower;
        return team.Try(() => team.SwitchActorEquipment(actorId, equipId, prevEquipId), () => team.CombatPower,
            Hero(Player.Equip.GetEquipItemByEquipID(equipId)?.WearFellow ?? 0)) - before;
    }
}
