/*
 * Opens the gem pages for the hero on show, takes his gem off once the question is answered, and
 * hands out master bonuses as a found flag with an out value.
 */
using Bonuses = System.Collections.Generic.Dictionary<int, Velmora.Game.AttributeStruct>;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UITeamChoosePage
{
    [Scripted]
    public void OnClickStrngthGem() { if (Hero?.Gem is { } gem) Pages.OpenPage(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID }); }

    [Scripted]
    public void OnClickChangeGem() { if (Hero is { } hero) Pages.OpenPage(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = hero.ID }); }

    [Scripted]
    public void OnClickUnEquipGem()
    {
        // The gem is held from before the question, so the answer concerns that one even if
        // another hero is chosen meanwhile.
        if (Hero?.Gem is { Equiped: true } gem) Ask(() => Teams.SwitchActorGem(gem.WearFellow, 0, gem.GemID));
    }
}

partial class AdjutantMaster
{
    public int GetAttriButeNum() => CurrentAttribute.Shown;
}

partial class FellowAdjutant
{
    /// <summary>
    /// False also while the table is null; map is then null too.
    /// </summary>
    public static bool GetTrainMasterAtt(int masterLevel, out Bonuses? map) => (map = TrainMasterAtt?[masterLevel]) is not null;
    public static bool GetStarMasterAtt(int masterLevel, out Bonuses? map) => (map = StarMasterAtt?[masterLevel]) is not null;
}
