namespace Velmora.Game;

/// <summary>
/// A place in a line-up. What is worn belongs to the place: whoever takes it over puts on the same things and moves into the same cabins.
/// </summary>
[Scripted]
public sealed class TeamMember(int actorId) : IDisposable
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    static PlayerActor? Owned(int id) => id == 0 ? null : Player.FellowInventory.GetFellow(id);

    PlayerActor? actor;
    AdjutantCabinItem?[]? cabins;
    GemItem? gem;

    /// <summary>0 for nobody.</summary>
    public int ActorId { get; private set; } = actorId;
    public bool IsCaptain { get; set; }
    public EquipItemNew?[] Equipments { get; } = new EquipItemNew?[FellowEquipNew.EQUIPMENT_MAX];

    /// <summary>One of the player's heroes, unless it was set.</summary>
    public PlayerActor? Actor { get => actor ??= Owned(ActorId); set => actor = value; }

    /// <summary>Both lists go together: the server's number of a piece, and its item.</summary>
    public void InitEquipments(long[] equipIds, int[] equipItemIds)
    {
        if (ActorId == 0) return;
        foreach (var (i, id) in equipIds.Index())
        {
            if (id == 0) continue;
            if (Player.Equip.GetEquipItemByEquipID(id) is not { } piece)
            {
                if (equipItemIds.ElementAtOrDefault(i) is not 0 and var item) Log.e("error equip data ,equip ID : {0}", item);
                continue;
            }
            if (Equipments[piece.EquipSeq - 1] is not null) Log.e("why not null");
            Equipments[piece.EquipSeq - 1] = piece;
        }
    }

    /// <summary>A gem that the player does not own is only shown.</summary>
    public void InitGems(long[] gemIds, int[] gemItemIds)
    {
        if (ActorId == 0) return;
        foreach (var (i, id) in gemIds.Index())
            if (id != 0)
                gem = Player.GemMgr.GetGem(id) ?? (gemItemIds.ElementAtOrDefault(i) is not 0 and var item ? new(item, 0, 0) : null);
    }

    // With the line-up that sails.
    public void SetActorPrePare()
    {
        actor = Owned(ActorId);
        if (actor is null) return;
        actor.IsCaptain = IsCaptain;
        Dress(actor);
    }
    public void SetActorUnPrePare()
    {
        actor = Owned(ActorId);
        if (actor is not null) Undress(actor);
    }

    void Dress(PlayerActor hero)
    {
        hero.PrepareFight = hero.DataDirty = true;
        hero.WearEquip(Equipments);
        hero.EquipGem(gem);
    }
    static void Undress(PlayerActor hero)
    {
        hero.IsCaptain = hero.PrepareFight = false;
        hero.DropAllEquipment();
        hero.DropGem();
        hero.DataDirty = true;
    }

    public void SwitchMemberDown()
    {
        if (Actor is { } hero)
        {
            IsCaptain = false;
            Undress(hero);
            hero.FellowState = HeroPlayerActor.FELLOW_STATE_FREE;
            cabins = hero.AdjutantData?.MoveOut();
        }
        foreach (var piece in Equipments) piece?.WearFellow = 0;
    }

    public void SwitchMemberOn()
    {
        if (Actor is { } hero)
        {
            Dress(hero);
            hero.AdjutantData?.MoveIn(cabins);
            hero.Cabin?.Release(hero);
            hero.FellowState = HeroPlayerActor.FELLOW_STATE_IN_TEAM;
        }
        foreach (var piece in Equipments) piece?.WearFellow = ActorId;
    }

    public void SwitchMember(int switchActor)
    {
        var captain = actor is { IsCaptain: true };
        SwitchMemberDown();
        (ActorId, actor) = (switchActor, null);
        SwitchMemberOn();
        if (actor is null) return;
        // Not everybody may be captain.
        actor.IsCaptain = captain;
        IsCaptain = actor.IsCaptain;
    }

    /// <param name="equipId">Put on; 0 for none.</param>
    /// <param name="prevEquipId">Taken off; the new piece comes in its place.</param>
    public void SwitchEquipment(long equipId, long prevEquipId)
    {
        var slot = prevEquipId == 0 ? -1 : Array.FindIndex(Equipments, piece => piece?.EquipID == prevEquipId);
        if (slot >= 0) TakeOff(slot);
        if (equipId == 0 || Player.Equip.GetEquipItemByEquipID(equipId) is not { } chosen) return;
        // What was to go may have gone meanwhile. The server lets the new one come all the same.
        if (slot < 0) slot = chosen.EquipSeq - 1;
        TakeOff(slot);
        Drop(chosen);
        (Equipments[slot], chosen.WearFellow) = (chosen, ActorId);
        if (Actor?.EquipmentNew is { } worn) worn[slot] = chosen;
    }

    void TakeOff(int slot)
    {
        if (Equipments[slot] is { } piece) Drop(piece);
        Equipments[slot] = null;
    }
    static void Drop(EquipItemNew piece)
    {
        if (piece.WearFellow != 0) Owned(piece.WearFellow)?.DropEquipment(piece.EquipID);
        piece.WearFellow = 0;
    }

    /// <summary>0 takes it off.</summary>
    public void EquipGem(long gemid)
    {
        gem = gemid == 0 ? null : Player.GemMgr.GetGem(gemid);
        if (gem is { WearFellow: not 0 }) Owned(gem.WearFellow)?.EquipGem(null);
        Actor?.EquipGem(gem);
    }

    internal bool Wears(VirtualItem thing) => thing == gem || Equipments.Contains(thing);

    /// <summary>Another place has taken these things.</summary>
    internal void Forget(long equipId, long gemId)
    {
        if (equipId != 0 && Array.FindIndex(Equipments, piece => piece?.EquipID == equipId) is >= 0 and var slot) TakeOff(slot);
        if (gemId != 0 && gem?.GemID == gemId) EquipGem(0);
    }

    /// <summary>Whoever served here is free.</summary>
    internal void CloseCabins() { foreach (var cabin in cabins ?? []) cabin?.Free(); }

    /// <summary>Gives what puts everything back as it is now.</summary>
    internal Action Remember()
    {
        var (id, hero, captain, rooms, stone, worn) = (ActorId, actor, IsCaptain, cabins, gem, (EquipItemNew?[])Equipments.Clone());
        return () =>
        {
            (ActorId, actor, IsCaptain, cabins, gem) = (id, hero, captain, rooms, stone);
            worn.CopyTo(Equipments, 0);
        };
    }

    public void Dispose()
    {
        actor = null;
        Array.Clear(Equipments);
    }
}
