using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Velmora.Art;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

public class LinkTests
{
    readonly DataTableMgr tables = Repository.Tables;
    readonly List<string> lost = [];

    [Fact]
    public void NoRowPointsToAMissingRow()
    {
        Link<RoleTable, RoleSkillTable>(role => [role.AutoSkill01, role.AutoSkill02, role.AutoSkill03, role.AutoSkill04, role.SkillID,
            role.SskillID, role.CaptainSkillID]);
        Link<RoleTable, AvatarTable>(role => [role.AvatarID]);
        Link<RoleTable, RoleStarUpAttrTable>(role => [role.id]);
        Link<RoleSkillTable, SkillBaseTable>(skill => [skill.id]);
        Link<RoleBuffTable, EffectTable>(buff => [buff.EffectID]);
        Link<NpcTable, RoleTable>(npc => [npc.NpcId]);
        Link<ItemTable, ItemPathTable>(item => item.Location);
        Link<ItemTable, ItemTable>(item => [.. item.ChangeList.Where(goods => goods.Length > 1).Select(goods => goods[1])]);
        Link<EquipTable, ItemTable>(piece => [piece.id]);
        Link<EquipTable, EquipGroupTable>(piece => [piece.EquipGroupId]);
        Link<EquipGroupTable, EquipTable>(set => set.EquipGroupContain);
        Link<EquipCombineNewTable, ItemTable>(fragment => [fragment.id, fragment.CombineTargetID]);
        Link<ShipTable, ItemTable>(ship => [ship.id, .. ship.ShipParts]);
        Link<ShipTable, ShipSkillTable>(ship => [ship.ShipSkillFirst]);
        Link<ShippingTradeIslandsTable, ShippingTradeItemsTable>(island => island.ItemsOn);
        Link<ShopItemTable, ItemTable>(wares => [wares.ItemID]);
        Link<LotteryItemGroupTable, LotteryItemTable>(pool => pool.SubGroupIdList);
        Link<TreasureGameIslandTable, TreasureGameSceneTable>(island => [.. island.data.Values.SelectMany(level => level.SceneId)]);
        Link<QuestSevenDaysTable, TaskInfoTable>(week => [.. week.sevenDaysInfo.Values.SelectMany(day => day.QuestIds)]);
        Link<QuestSevenDaysTable, ItemTable>(
            week => [.. week.sevenDaysInfo.Values.SelectMany(day => day.ShopItems.Select(offer => offer[1]))]);
        Link<ActivitySignTable, ItemTable>(month => [.. month.ActivityData.Values.Select(day => day.Reward[1])]);
        Link<ActivitySignRewardTable, ItemTable>(month => [.. month.ActivitySignData.Values]);
        Link<ShipActivityTable, CorpsDialogTable>(battle => [battle.CorpsDialogId]);
        Link<ShipActivityTable, ShipCorpsWarTable>(battle => [battle.CorpsWarId]);
        foreach (var kind in RowClass.All.Where(kind => kind.Name is { } name && tables.TableExisted(name)))
            foreach (var row in tables.GetTableByName(kind.Name!)!.Values)
                foreach (var goods in Goods(row).Where(goods => goods.ID != 0 && tables.GetItemTable(goods.ID) is null))
                    Lose(kind.Name!, row.id, "item", goods.ID);
        Repository.None(lost);
    }

    /// <summary>The guild's tasks and those of the weeks; the chalkboard says its numbers in words.</summary>
    [Fact]
    public void TasksAskForTheNumberThatTheyTell()
    {
        IEnumerable<(string? Text, int[] Aim)> told =
        [
            .. tables.Rows<AllianceHonorDailyTaskTable>().Select(task => (task.Description, task.TaskAim)),
            .. tables.Rows<AllianceHonorPublicTaskTable>().Select(task => (task.Description, task.TaskAim)),
            .. tables.Rows<AllianceHonorSceneTaskTable>().SelectMany(hall => hall.data.Values)
                .Select(task => (task.Description, task.TaskAim)),
            .. tables.Rows<TaskInfoTable>().Where(task => task.QuestType >= WeekRules.First).Select(task => (task.Des, task.TaskValue)),
        ];
        Repository.None(told.Where(task => Regex.Match(task.Text!, @"\d+|$").Value is var number
            && task.Aim[1] != (number.Length > 0 ? int.Parse(number) : 1)).Select(task => $"\"{task.Text}\" asks for {task.Aim[1]}"));
    }

    [Fact]
    public void WhoeverFightsHasGroundBelowHisFeet()
    {
        var own = Repository.Own;
        bool HasGround(string place) => place.Length > 0 && own.Recipe($"scenes/{place}.txt").Word("ground", "sand") != "none";
        Repository.None(new[] { Chapters.Maps(own), Modes.Maps(own), Isles.Maps(own), DarkIsles.Maps(own) }.SelectMany(maps => maps)
            .Where(map => !HasGround(map.Text("levelname")) && !HasGround(map.Text("addlevel", "")))
            .Select(map => $"{map.Text("name")} is fought on {map.Text("levelname")}").Distinct());
    }

    [Theory]
    [InlineData("planks"), InlineData("cobbles"), InlineData("sand"), InlineData("ash"), InlineData("grass")]
    public void TheGroundOfFightsEndsWhereNoCameraSeesIt(string kind)
    {
        var ground = GroundMaker.Make(kind, Paint.Hex(0xB07A50), Paint.Hex(0x5A3C2C));
        // Nobody looks down at his own feet.
        Assert.True(ground.Vertices.Max(point => point.Position.Z) > new CameraConfig(null).offset.X - 1);
    }

    /// <summary>0 names nothing.</summary>
    void Link<TFrom, TTo>(Func<TFrom, int[]> names) where TFrom : TableBase where TTo : TableBase
    {
        var (from, to) = (RowClass.Of(typeof(TFrom)).Name!, RowClass.Of(typeof(TTo)).Name!);
        Assert.All([from, to], table => Assert.True(tables.TableExisted(table), $"There is no table {table}"));
        foreach (var row in tables.Rows<TFrom>())
            foreach (var id in names(row).Where(id => id != 0 && tables.GetTableByName(to)![id] is null))
                Lose(from, row.id, to, id);
    }

    void Lose(string from, int row, string to, int id)
    {
        var fields = TableSource.All(Repository.Own)[from][$"{row}"].Pairs
            .Where(field => Regex.IsMatch(field.Value.ToString(), $@"\b{id}\b")).Select(field => field.Key);
        lost.Add(DesignTables.Placed($"{from}: {row}: {string.Join(" or ", fields)}: there is no {to} {id}", Repository.Own, "tables"));
    }

    /// <summary>Costs and rewards, however deep they stand in a row.</summary>
    static IEnumerable<ItemData> Goods(object? value) => value switch
    {
        null or string => [],
        ItemData goods => [goods],
        IDictionary map => map.Values.Cast<object?>().SelectMany(Goods),
        IEnumerable list => list.Cast<object?>().SelectMany(Goods),
        TableRecord or TableBase => value.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Where(field => !field.FieldType.IsPrimitive).SelectMany(field => Goods(field.GetValue(value))),
        _ => [],
    };
}
