using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class TavernTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tavern").FullName;

    /// <summary>Ale for vouchers, bottles for glints. Every tenth draw brings the green ribbon that was promised.</summary>
    Services Open()
    {
        static JsonValue Round(string price, int discount) => JsonText.Read("""{"0":{"0":{"NormalGroupId":1,"SpecialGroup":[[10,2]],"ConsumeItemList":[PRICE],"Discount":OFF,"FreeTime":600,"Favourable":[[2]]}}}""".Replace("PRICE", price).Replace("OFF", $"{discount}"));
        Disk.Write(Path.Combine(folder, "sysconfig/systable"), TableContent.File([
            ("server_list", JsonText.Read("""{"101":{"ServerName":"Candle Quay","ServerDesc":""}}""")),
            ("lottery_group", new()
            {
                ["1"] = Round("[2,8,1]", 100), ["2"] = Round("[2,8,10]", 100), ["3"] = Round("[1,2,10]", 100),
                ["4"] = Round("[1,2,100]", 90),
            }),
            ("lottery_item_group", JsonText.Read("""{"1":[{"SubGroupID":1}],"2":[{"SubGroupID":2}]}""")),
            ("lottery_item",
                JsonText.Read("""{"1":[{"ItemID":211,"ItemNum":3,"ItemType":2}],"2":[{"ItemID":212,"ItemNum":1,"ItemType":2}]}""")),
            ("lottery_favourable", JsonText.Read("""{"20":{"AddItemList":[[2,27,1]],"ConsumeItemList":[]}}""")),
        ]));
        Disk.Write(Path.Combine(folder, "server.key"), FrameTests.ServerKey.Private);
        return new(Path.Combine(folder, "data"), folder);
    }

    [Fact]
    public void RoundsAreFreeOrPaidAndKeepTheirPromises()
    {
        using (var before = Open())
        {
            Sailor.Account(before.Ports, "regist", "mira", "red sails");
            using var sailor = new Sailor(before.Ports);
            sailor.Login("mira");
        }
        // Twelve vouchers are more than a newcomer has.
        var file = Directory.GetFiles(Path.Combine(folder, "data", "players")).Single();
        var role = JsonText.Read(File.ReadAllBytes(file), file);
        role["items"] = JsonValue.List(JsonValue.List(2, 8, 12));
        File.WriteAllText(file, role.ToString());

        using var services = Open();
        using var mira = new Sailor(services.Ports);
        mira.Login("mira");
        JsonValue Draw(int type, int count) => mira.Call("get_lottery_info", [type, count]);

        Assert.Equal((5, 1), mira.Call("get_lottery_status")[1] is var status ? (status[0].Int(1), status[1].Int(1)) : default);
        // The first one is free, the next would be in ten minutes.
        Assert.Equal((0, 0, 4), Draw(1, 1) is var first ? (first.Int(0), first[1][2].Count, first[1][5].Int(1)) : default);
        Assert.Equal("[[2,8,11]]", Draw(1, 1)[1][2].ToString());
        // Draws 3 to 12: the tenth of all is the eighth of these. Each states the new total.
        var ten = Draw(2, 10)[1];
        Assert.Equal([.. Enumerable.Repeat(211, 7), 212, 211, 211], ten[0].Select(item => item.Int(1)));
        Assert.Equal(3, ten[0][1].Int(2) - ten[0][0].Int(2));
        Assert.Equal((20, "[[2,8,1]]", 24), (ten[3].Sum(gain => gain.Int()), ten[2].ToString(), ten.Int(4)));
        // The first bottle of all keeps its promise at once.
        var bottles = Draw(4, 10)[1];
        Assert.Equal(("[[1,2,110]]", 212, 211), (bottles[2].ToString(), bottles[0][0].Int(1), bottles[0][1].Int(1)));
        foreach (var (type, count, code) in new[] { (2, 10, 20), (1, 10, 21), (2, -1, 21), (5, 1, 21), (0, 10, 21) })
            Assert.Equal((type, count, code), (type, count, Draw(type, count).Int(0)));

        // Favour is spent on what stands at its threshold.
        JsonValue Choose(int id, int needed) => mira.Call("lottery_favourable_reward", [3, id, needed]);
        Assert.Equal([21, 21, 0, 0, 22],
            [Choose(28, 20).Int(0), Choose(27, 1).Int(0), Choose(27, 20).Int(0), Choose(27, 20).Int(0), Choose(27, 20).Int(0)]);
    }

    /// <summary>Ale may have brought many heroes before the first bottle is opened, and one comes at the end of the first week.</summary>
    [Fact]
    public void TheFirstBottleBringsSomebodyNew()
    {
        const int bottle = 3, level = 7, pilotOfTheLastLamp = 9038, stranger = 9020;
        string[] captains = ["anna", "berta", "carl", "dora", "edda"];
        using var harbour = new Harbour(new() { ["level"] = level }, captains);
        var aboard = harbour.Look(server =>
        {
            var tables = server.Design.Tables;
            return tables.GetLotteryItemGroupTable(tables.GetLotteryGroupTable(bottle)!.For(level, 0)!.Pool(0))!.SubGroupIdList.Distinct()
                .SelectMany(part => tables.GetLotteryItemTable(part)!.data).Select(hero => hero.ItemID).ToArray();
        });
        Assert.Contains(pilotOfTheLastLamp, aboard);
        Assert.Contains(stranger, aboard);
        harbour.Edit(role => role["heroes"] = JsonValue.ListOf(aboard.Except([pilotOfTheLastLamp, stranger]).Select(id =>
            (JsonValue)new HeroRecord { Hero = id, Level = 1, Star = 1, Quality = 1, Skills = [1, 0, 0, 1] })));
        foreach (var captain in captains)
            Assert.Equal(stranger, harbour[captain].Call("get_lottery_info", [bottle, 1])[1][0][0].Int(1));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
