namespace Velmora.Game;

// Pages show what a change would bring. It is made for a moment, and everything that it has touched is put back.
partial class FightTeamPrefab
{
    /// <param name="others">Heroes outside the line-up whom the change concerns.</param>
    internal int Try(Action change, Func<int> measure, params PlayerActor?[] others)
    {
        var (places, bonds) = ((TeamMember?[])TeamActors.Clone(), RelationItemID);
        var members = Members.Select(member => member.Remember()).ToArray();
        // The owner of the cabin that the newcomer would leave is concerned too.
        var heroes = Heroes.Concat(others.OfType<PlayerActor>()).SelectMany(hero => new[] { hero, hero.Cabin?.MainFellow })
            .OfType<PlayerActor>().Distinct().Select(hero => new Standing(hero)).ToArray();
        try
        {
            RelationItem.IsTrial = true;
            change();
            return measure();
        }
        finally
        {
            RelationItem.IsTrial = false;
            (TeamActors, RelationItemID) = (places, bonds);
            foreach (var restore in members) restore();
            foreach (var hero in heroes) hero.Strip();
            foreach (var hero in heroes) hero.Restore();
            foreach (var hero in heroes) hero.Settle();
        }
    }

    sealed class Standing(PlayerActor hero)
    {
        readonly (bool Captain, bool Ready, int State, AdjutantCabinItem? Cabin, GemItem? Gem) own =
            (hero.IsCaptain, hero.PrepareFight, hero.FellowState, hero.Cabin, hero.Gem);
        readonly EquipItemNew?[] worn = [.. hero.EquipmentNew?.CurEquipItem ?? []];
        readonly AdjutantCabinItem?[]? cabins = hero.AdjutantData?.CurAdjutantCabinItems;
        readonly PlayerActor?[] adjutants = [.. hero.AdjutantData?.CurAdjutantCabinItems?.Select(cabin => cabin?.AdjutantFellow) ?? []];
        readonly (int Star, int Train) levels = (hero.AdjutantData?.BeforeStarMasterLevel ?? 0,
            hero.AdjutantData?.BeforeTrainMasterLevel ?? 0);

        public void Strip()
        {
            hero.DropAllEquipment();
            hero.DropGem();
        }

        public void Restore()
        {
            hero.WearEquip(worn);
            hero.EquipGem(own.Gem);
            (hero.IsCaptain, hero.PrepareFight) = (own.Captain, own.Ready);
            if (hero.AdjutantData is not { } set) return;
            set.CurAdjutantCabinItems = cabins;
            foreach (var (i, cabin) in (cabins ?? []).Index())
                if (cabin is not null) (cabin.MainFellow, cabin.AdjutantFellow) = (hero, adjutants[i]);
        }

        // When everybody is back in his place.
        public void Settle()
        {
            (hero.FellowState, hero.Cabin, hero.DataDirty) = (own.State, own.Cabin, true);
            if (hero.AdjutantData is not { } set) return;
            set.SetMasterLevels();
            (set.BeforeStarMasterLevel, set.BeforeTrainMasterLevel) = levels;
        }
    }
}
