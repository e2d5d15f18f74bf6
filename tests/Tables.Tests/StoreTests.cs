/*
 * Pins how table rows move between JSON bundles, the binary table file and the typed rows a
 * DataTableMgr hands out. Most tests load a store through ConvertJsonData2Table or ParseTable,
 * then compare the bytes from WriteTable, the row getters or the logged messages with literals.
 * Log.During wraps the calls that are expected to report problems and returns the messages. Parser
 * registration is shared between stores, so a test that registers a parser must build a new store
 * afterwards to put the built-in ones back.
 */
using System.Text;

namespace Velmora.Tests;

public class StoreTests
{
    /// <summary>
    /// Expected bytes are in hex, with spaces only for reading. Integers and floats take four
    /// bytes, high byte first, so key 10 is 0000000A and 180.0 is 43340000. A string is led by its
    /// UTF-8 length plus one, which keeps null (00) apart from empty (01): "ab" is 03 6162. Lists
    /// are led by their plain count. Some columns are converted on the way: the time pair [20,30]
    /// becomes 20*60+30 = 1230, or 000004CE, and 4294967303 wraps to 00000007.
    /// </summary>
    [Theory]
    [InlineData("error", """{"10":{"Description":"ab","ErrorType":1}}""", "01 0000000A 03 6162 00000001")]
    [InlineData("help_info", """{"1":{"Content":null,"Description":""}}""", "01 00000001 00 01")]
    [InlineData("load", """{"7":{"1":{"content":"a"},"2":{"content":"b"}}}""", "01 00000007 02 00000001 0261 00000002 0262")]
    [InlineData("unlock_required", """{"3":{"RequiredDesc":null,"AccessArgument":[[1,30]],"UnlockCondition":[]}}""",
        "01 00000003 00 01 00000001 0000001E 00")]
    [InlineData("function_open", """{"5":{"Description":"","icon":null,"tips":null,"iconTxt":null,"UnlockRequirements":[[7],[1,30],[13,[5,2]]],"conditions":5,"open":1}}""",
        "01 00000005 01 00 00 00 02 00000001 01 0000001E 0000000D 02 00000005 00000002 00 01")]
    [InlineData("dialog", """{"4":{"0":{"Content":null,"Event":"","Expression":1,"RoleID":2,"Side":3,"Title":"a"}}}""",
        "01 00000004 01 00000000 00 01 00000001 00000002 00000003 0261")]
    [InlineData("story_config", """{"1":[7,"a",null,"b",1,2,99]}""", "01 00000001 00000007 0261 00 0262 00000001 00000002")]
    [InlineData("rand_name", """[["a",null],[]]""", "02 00000000 02 0261 00 00000001 00")]
    [InlineData("sensitive_words", """["a",7,"b"]""", "02 00000000 0261 00000002 0262")]
    [InlineData("red_point", """{"65":{"ChildID":null,"Path":null,"Pos":[180.0,40.5]}}""", "01 00000041 00 00 02 43340000 42220000")]
    [InlineData("equip_group_result", """{"5":{"2":{"2":{"FellowCampID":3,"FellowID":0,"EquipGroupOnResult":[]},"1":{"FellowCampID":1,"FellowID":0,"EquipGroupOnResult":[4]}}}}""",
        "01 00000005 01 00000002 02 00000001 00000000 01 00000004 00000003 00000000 00")]
    [InlineData("badge", """{"9":{"0":{"Star":1,"Level":2,"TimeAdd":3,"ValueAdd":4,"BufferId":5,"ConsumeItem":[[6]],"BadgeDescribe":"","BigImage":null,"BadgeGameImage":null,"BadgeType":7,"RebornConsumeItem":8}}}""",
        "01 00000009 01 00000009 00000001 00000002 00000005 00000003 00000004 01 01 00000006 01 00 00 00000007 00")]
    [InlineData("action_event", """{"7":[{"ActionFrame":1,"EventType":2,"Params":"{\"a\":4294967303,\"b\":\"x\"}"}]}""",
        "01 00000007 01 00000001 00000002 19 7B2261223A343239343936373330332C2262223A2278227D 02 0261 00000007 00 0262 00000000 0278")]
    [InlineData("item", """{"2":{"BagType":1,"Description":"","EnchantValue":0,"Icon":null,"IsUsed":2,"ItemType":7,"MaxCount":1,"Name":"a","Path":"1.5","Price":3,"Quality":4,"Resource":null,"SortVal":5,"UseLevel":6,"Value":8,"Location":[9],"ChangeList":[[7,7001]]}}""",
        "01 00000002 00000001 01 00000000 00 01 00000007 00000001 0261 01 00000003 00000004 00 00000005 00000006 00000008 01 01 01 00000009 01 02 00000007 00001B59")]
    [InlineData("badge_game_island", """{"3":{"island_name":7,"main_output":[],"3":{"unlock_level":1,"might":2,"pre_island_id":4,"level_name":null,"scene_id":[5],"drop_item_list":[[1,2]]}},"4":{"island_name":"","main_output":[],"3":{}}}""",
        "01 00000003 0237 00 01 00000003 00 00000001 00000002 00000004 01 00000005 01 00000000 00000000 00000000")]
    [InlineData("dice_common_info", """{"5":{"number":1,"dice_number":[2],"dice_price":[],"boss_cost":3,"boss_reward_percent":4,"boss_item":[],"normal_item":[],"call_captain_conditions":0,"play_ten_times_conditions":[[3,20],[1]],"free_dice_info":[[12,0],[20,30]],"count_captain_rewards_win_min":6},"2":{}}""",
        "01 00000001 01 00000002 00 00000003 00000004 00 00 00 01 00000003 01 00000014 02 000002D0 000004CE 00000006")]
    [InlineData("vip_activity", """{"2":{"7":{"5":{"ActivityNum":1,"ExtraArgs":null,"GiftList":[]}},"8":{}}}""",
        "02 00000000 00000002 00000007 01 00000005 00000001 00000002 00000007 00 00 00000001 00000002 00000008 00")]
    [InlineData("time_limited_activity_detail",
        """{"2":{"7":{"ActivitySubType":1,"CurrentPrice":2,"OriginalPrice":3,"Cost":4,"Duration":5,"Icon":null,"Rewards":null}}}""",
        "01 00000002 00000007 00000001 00000002 00000003 00000004 00000005 00 00")]
    [InlineData("vip_activity_roulette_reward", """{"2":{"Groupid":1,"IIndex":2,"Cost":50,"Rewards":[[4,5],[6]]}}""",
        "01 00000002 00000001 00000002 00000032 01 00000032 02 00000004 00000006")]
    [InlineData("festival_achievement_score", """{"7":{"3":{"2":{"Score":40}}},"8":{"3":5},"9":{}}""",
        "01 00000007 01 00000007 00000003 00000002 00000028")]
    [InlineData("adventure_rank_reward",
        """{"4":{"3":{"reward":[[501,2,10]]},"1":{"reward":[]},"0":{"reward":[]}},"5":{"999999999":{"reward":[]}},"6":7}""",
        "01 00000004 03 00 00 01 000001F5 00000002 0000000A")]
    [InlineData("YuanzhengRankInfo",
        """{"7":{"1":{"rank_range":[30,11],"rank_rewards":[]},"2":{"rank_range":[5],"rank_rewards":[[1,2,3]]}}}""",
        "01 00000007 01 00000007 02 02 0000001E 0000000B 00 01 00000005 01 00000002 00000001 00000003")]
    // What comes before a failure is kept, whatever has failed.
    [InlineData("vip_activity", """{"2":{"7":{"5":{"ActivityNum":1,"ExtraArgs":[],"GiftList":[]}}},"3":4,"5":{"6":{}}}""",
        "01 00000000 00000002 00000007 01 00000005 00000001 00000002 00000007 00 00")]
    [InlineData("activity_lottery_rank", """{"2":{"1":{}},"3":[],"4":{}}""", "01 00000002 00 00")]
    [InlineData("danmu_cost", """{"1":5,"2":{"cost":[[1,2]]},"3":{"cost":[[2,1001,50],0]}}""",
        "01 02 000003E9 00000002 00000032 00000000 00000000 00000000")]
    public void LayoutOfTheFile(string name, string bundle, string bytes)
    {
        var store = new DataTableMgr();
        // The returned flag is not asserted, because the last cases stop at a bad row; what counts
        // for them is the rows already read, checked through the bytes below.
        Log.During(() => store.ConvertJsonData2Table(name, JsonText.Read(bundle)));
        var to = new TableWriter();
        Assert.True(store.WriteTable(name, to));
        Assert.Equal(bytes.Replace(" ", ""), Convert.ToHexString(to.Written));
    }

    [Fact]
    public void DamagedTablesLeaveTheFormerOne()
    {
        var store = new DataTableMgr();
        // A sample row built from the table's own shape gives valid bytes to damage, so the test
        // follows the columns if they change.
        store.ConvertJsonData2Table("dialog", Samples.Row(new DialogTable().TableShape));
        var to = new TableWriter();
        store.WriteTable("dialog", to);
        var good = to.Written.ToArray();
        var before = store.GetTableByName("dialog");
        Log.During(() =>
        {
            // Each strict prefix must be refused, from zero bytes up to one byte short, so a table
            // can't end early without being noticed.
            for (var cut = 0; cut < good.Length; cut++) Assert.False(store.ParseTable("dialog", good, cut, 0, false));
            // The fourth argument is the start offset. Starting at 1 with the full length runs one
            // byte past the end of the array; the next two calls try a huge and a negative length.
            Assert.False(store.ParseTable("dialog", good, good.Length, 1, false));
            Assert.False(store.ParseTable("dialog", good, int.MaxValue, 0, false));
            Assert.False(store.ParseTable("dialog", good, -1, 0, false));
        });
        // The same instance, not just equal content, shows that a refused parse never swapped the
        // table.
        Assert.Same(before, store.GetTableByName("dialog"));

        // Whatever a flipped bit makes of a count, no memory beyond a small multiple of the file may be claimed.
        var room = GC.GetAllocatedBytesForCurrentThread();
        Log.During(() =>
        {
            for (var bit = 0; bit < good.Length * 8; bit++)
            {
                // % binds tighter than <<, so this flips bit number bit % 8 of the byte. The same
                // XOR after the parse restores it, which keeps exactly one bit wrong per round.
                // The result isn't asserted, since a flip inside a value can still give a valid
                // table.
                good[bit / 8] ^= (byte)(1 << bit % 8);
                store.ParseTable("dialog", good, good.Length, 0, false);
                good[bit / 8] ^= (byte)(1 << bit % 8);
            }
        });
        // The budget is one allowance of 40 bytes per file byte plus 20,000 for each of the Length
        // * 8 parses. The long factor 8L keeps the product from overflowing an int.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - room, 0, good.Length * 8L * (good.Length * 40 + 20_000));
    }

    [Theory]
    [InlineData("hero_relation_extra_attr", true)]
    [InlineData("alli_scene_rank_drop", true)]
    [InlineData("hero_relation", false)]
    public void AnEntryThatStandsThereTwice(string name, bool costsOnlyItself)
    {
        var store = new DataTableMgr();
        // Row 7 announces three entries with keys 1, 1 and 2. The body has to be valid for the
        // table under test, so that the repeated key is the only fault.
        var entry = name == "hero_relation" ? "00000000 00000000 01 01 00" : "00";
        var bytes = Convert.FromHexString($"01 00000007 03 00000001 {entry} 00000001 {entry} 00000002 {entry}".Replace(" ", ""));
        // Both outcomes log exactly one message. They differ in the result: true where only the
        // repeated entry is dropped, false where the whole table is refused.
        Assert.Single(Log.During(() => Assert.Equal(costsOnlyItself, store.ParseTable(name, bytes, bytes.Length, 0, common: true))));
        if (!costsOnlyItself) return;
        var to = new TableWriter();
        store.WriteTable(name, to);
        // The count is written as 02, not the 03 that was read, and key 2 after the duplicate
        // survives.
        Assert.Equal("01000000070200000001000000000200", Convert.ToHexString(to.Written));
    }

    /// <summary>
    /// A key that is no number, a row that is an array and a bundle that is an array are refused.
    /// An empty object and null are accepted as a table without rows, which replaces the former
    /// one.
    /// </summary>
    [Theory]
    [InlineData("""{"a":{"status":1}}""", true)]
    [InlineData("""{"5":[1]}""", true)]
    [InlineData("""[1]""", true)]
    [InlineData("""{}""", false)]
    [InlineData("null", false)]
    public void AMalformedBundleKeepsTheTable(string bundle, bool kept)
    {
        var store = new DataTableMgr();
        store.ConvertJsonData2Table("ui_switch", JsonText.Read("""{"2":{"status":1}}"""));
        var log = Log.During(() => Assert.Equal(!kept, store.ConvertJsonData2Table("ui_switch", JsonText.Read(bundle))));
        Assert.Equal(kept ? 1 : 0, log.Count);
        // After an accepted empty bundle the getter returns null, and null == 1 is false, so one
        // comparison covers both outcomes.
        Assert.Equal(kept, store.GetUISwitchTable(2)?.Status == 1);
        Assert.True(store.TableExisted("ui_switch"));
    }

    [Fact]
    public void NamesKeepTheOrderOfTheFiles()
    {
        var store = new DataTableMgr();
        var names = store.TableNameList.ToArray();
        Assert.Equal((247, "vip_xiaowo_reward", "ghost_role", "recharge_rank_reward"), (names.Length, names[0], names[200], names[^1]));
        // Registering a name again moves it to the end of the list instead of keeping its old
        // place.
        store.RegisterParser(names[0], _ => []);
        Assert.Equal([.. names[1..], names[0]], store.TableNameList);
        // With common set, an unknown name is accepted even with zero bytes, and the store then
        // counts it as dynamic.
        Assert.True(store.ParseTable("unheard_of", [], 0, 0, common: true));
        Assert.True(store.IsDynamicTable("unheard_of"));
        // The parsers are shared by all stores: a new one binds the built-in rows again.
        Assert.Equal(names, new DataTableMgr().TableNameList);
    }

    [Fact]
    public void WrittenContentBecomesFileAndBundle()
    {
        var tables = new[] { ("red_point", JsonText.Read("""{"1":{"ChildID":null,"Path":"a","Pos":[180,40]}}""")),
            ("ui_switch", JsonText.Read("""{"2":{"status":1}}""")) };
        var file = TableContent.File(tables);
        Assert.Null(TableFile.Damage(file));
        var store = new DataTableMgr();
        // The tables start after the digest at the head of the file. Next moves the position on
        // and yields offset and length, so ParseTable reads each table in place.
        var at = TableFile.md5Len;
        while (TableFile.Next(file, ref at, out var name, out var start, out var length))
            Assert.True(store.ParseTable(name, file, length, start, common: true));
        Assert.Equal((180f, 1), (store.GetRedPointTable(1)!.Pos[0], store.GetUISwitchTable(2)!.Status));

        List<JsonValue> packed = [];
        var bundle = TableContent.Bundle(tables, value => { packed.Add(value); return [0xC0]; });
        // Name length, name, payload length and payload come to 4 + 9 + 4 + 1 = 18 bytes, hence 36
        // hex digits.
        Assert.Equal("00000009" + Convert.ToHexString(Encoding.UTF8.GetBytes("red_point")) + "00000001C0",
            Convert.ToHexString(bundle)[..36]);
        // The bundle wrote 180 as an integer, yet the packer receives a float, because the column
        // type decides.
        Assert.Equal(180f, packed[0]["1"]["Pos"][0].Live<object>());

        // Problems from all tables are gathered into one message, one per line. Column names are
        // case-sensitive, so "Status" counts twice: as an unknown column and as a missing
        // "status".
        var problem = Assert.Throws<TableException>(
            () => TableContent.File([("ui_switch", JsonText.Read("""{"2":{"Status":1}}""")), ("ships", JsonValue.Map())])).Message;
        Assert.Equal(["ui_switch: 2.Status is no column", "ui_switch: row 2: 2.status should be a 32-bit integer and is missing",
            "ships: there is no such table"], problem.Split('\n'));
    }
}
