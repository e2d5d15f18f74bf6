using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class GameMasterTests : IDisposable
{
    const string master = Harbour.GameMaster;
    readonly Harbour harbour = new(new(), master, "mira");

    /// <summary>
    /// Orders, and what the server answers; null stands for anything. Whoever is
    /// no master hears the same to all of them, and nothing happens.
    /// </summary>
    [Fact]
    public void OnlyGameMastersGiveOrders()
    {
        foreach (var (method, args, answer) in (ReadOnlySpan<(string, string, string?)>)
        [
            ("add_gm_money", "[1,2]", "[0,[0,0,0,0]]"), ("add_gm_money", "[2,0]", "[0,[0,10000,0,0]]"), ("add_gm_money", "[9,0]", "[21]"),
            ("add_gm_item", "[2,200,3]", null), ("add_gm_item", "[2,1,1]", "[21]"), ("add_gm_item", "[2,200,0]", "[21]"),
            ("add_gm_fellow", "[9005,1,7,5]", null), ("add_gm_fellow", "[8001,1,1,1]", "[21]"), ("add_gm_fellow", "[9005,1,99,1]", "[21]"),
            ("add_gm_level", "[30]", "[0]"), ("add_gm_level", "[0]", "[21]"), ("add_gm_vip_level", "[3]", "[0,[10000,3]]"),
            ("add_gm_set_team_exp", "5", "[0,[5,30]]"),
            ("add_gm_email", """[1,1001,[[1,1,100]],["9","5"],"","","",2]""", "[0]"),
            ("add_gm_email", """[1,999,[],[],"","","",2]""", "[21]"),
            ("add_gm_public_email", """[8,8001,[],[""],"","","",2]""", "[0]"), ("add_gm_update_scene", "[10002]", "[0]"),
            ("add_gm_update_scene", "[5]", "[21]"),
            ("add_gm_notice", """[1,"The harbour closes at four.",10]""", "[0]"), ("add_gm_notice", """[1,"",10]""", "[21]"),
            ("add_gm_treasure", "[5001,1]", null), ("add_gm_treasure_fragment", "[]", null), ("gm_add_badge_enchant", "[0,31101,3]", null),
            ("add_gm_equip_levelUp", "[9005,null,9]", "[0]"), ("transmit_battle_data", """["check_battle",[]]""", "[21]"),
            ("add_gm_ban", $"[{harbour.Ids["mira"]},1]", "[0]"), ("add_gm_ban", "[5,1]", "[21]"),
            ("badge_game_reset", "[]", "[0]"), ("gs_reset_dice_game", "[]", "[0]"), ("del_gm_item", "[248,1]", "[0]"),
        ])
        {
            var before = Kept("mira");
            Assert.Equal("[600]", harbour["mira"].Call(method, JsonText.Read(args)).ToString());
            Assert.Equal(before, Kept("mira"));
            var told = harbour[master].Call(method, JsonText.Read(args));
            if (answer is null) Assert.True(told.Kind == JsonKind.List && told.Int(0) == 0, $"{method} {args}: {told}");
            else Assert.True(answer == told.ToString(), $"{method} {args}: {told}");
        }
        Assert.Contains("""broadcast_GM_notice [[1,"The harbour closes at four.",10]]""", harbour["mira"].Pushes);
        Assert.Contains("sync_gm_ban [2,1,0]", harbour["mira"].Pushes);
        Assert.Contains(harbour["mira"].Call("email_list")[1], letter => letter.Int(3) == 8001);
    }

    string Kept(string name) => harbour.Look(server => server.Store[$"players/{harbour.Ids[name]}"].ToString());

    public void Dispose() => harbour.Dispose();
}
