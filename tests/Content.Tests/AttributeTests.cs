using System.Text.RegularExpressions;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>Heroes know more attributes than fights do. Nothing that players pay for gives one of the others.</summary>
public sealed class AttributeTests
{
    const int flat = 0;
    readonly DataTableMgr tables = Repository.Tables;

    /// <param name="Kind">A value that is added, or else a share of what the hero has.</param>
    readonly record struct Gift(string From, int Attribute, int Kind);

    [Fact]
    public void WhateverRaisesAnAttributeChangesTheFighter()
    {
        var idle = Gifts().Distinct().GroupBy(gift => (gift.Attribute, gift.Kind))
            .Where(alike => Fighter(alike.Key.Attribute, alike.Key.Kind, 800).SequenceEqual(Fighter(alike.Key.Attribute, flat, 0)));
        Repository.None(idle.SelectMany(alike => alike).Select(gift =>
            $"{gift.From}: no fight is changed by {(gift.Kind == flat ? "more" : "a share")} of attribute {gift.Attribute}"));
    }

    /// <summary>The numbers that battles ask of a hero who has gained so much. His power decides nothing.</summary>
    object?[] Fighter(int attribute, int kind, int value)
    {
        using var hero = PlayerActor.CreatePlayerActor(tables.Rows<HeroRelationTable>().First().id, level: 40);
        hero.FellowState = HeroPlayerActor.FELLOW_STATE_IN_TEAM;
        hero.ShipAdd!.AddAttr(kind, attribute, value);
        return [.. typeof(IBattleActor).GetProperties()
            .Where(asked => asked.PropertyType == typeof(float) || asked.Name == nameof(IBattleActor.Life))
            .Select(asked => asked.GetValue(hero))];
    }

    IEnumerable<Gift> Gifts() =>
    [
        // [kind, attribute, value]; kind 1 is a buff.
        .. Of<TreasureAttrFellowTable>(gem => gem.data.Values.SelectMany(gifts => gifts).Select(gift => gift.Attribute)
            .Where(gift => gift[0] != 1), attribute: 1, kind: 0),
        // [attribute, value, …]
        .. Of<EquipTable>(piece => [.. piece.BaseAttr, .. piece.HiddenAttr, .. piece.BaseBreakAttributes, .. piece.DeltaBreakAttributes]),
        .. Of<EquipLevelupMasterTable>(step => step.EquipMasterResult),
        .. Of<PotentialMaxBaseTable>(mark => mark.data.Values.SelectMany(band => band.PotentialMax)),
        // [attribute, kind, value]
        .. Of<EquipTable>(piece => piece.ExclusiveAttr, kind: 1),
        .. Of<EquipGroupResultTable>(set => set.data.Values.SelectMany(gifts => gifts).Select(gift => gift.EquipGroupOnResult), kind: 1),
        .. Of<ShipLevelupAttrTable>(ship => ship.data.Values.SelectMany(gifts => gifts).Select(gift => gift.SingleAttr), kind: 1),
        .. Of<ShipPartLevelupTable>(part => part.data.Values.SelectMany(level => level.AttrAdd), kind: 1),
        .. Of<HeroRelationTable>(hero => hero.data.Values.SelectMany(bond => bond.Attribute), kind: 1),
        .. Of<HeroRelationExtraAttrTable>(
            hero => hero.heroRelationExtraAttrData.Values.SelectMany(step => step.HeroRelationExtraAttrList), kind: 1),
        .. Of<AdjutantCabinTable>(cabin => cabin.data.Values.SelectMany(level => level.Attr), kind: 1),
        .. Of<AdjutantCabinMasterTable>(ladder => ladder.data.Values.SelectMany(rung => rung.Attr), kind: 1),
    ];

    /// <param name="attribute">Where it stands in each list; so does <paramref name="kind"/>, unless all are added.</param>
    IEnumerable<Gift> Of<T>(Func<T, IEnumerable<int[]>> lists, int attribute = 0, int? kind = null) where T : TableBase =>
        from row in tables.Rows<T>()
        from list in lists(row)
        where list.Length > 1
        select new Gift($"{RowClass.Of(typeof(T)).Name} {row.id}", list[attribute], kind is { } place ? list[place] : flat);

    /// <summary>Badges, their enchantments and crystals give buffs.</summary>
    [Fact]
    public void WhatABuffOfSomethingWornChangesIsReadByFights()
    {
        var read = Directory.EnumerateFiles(Path.Combine(Repository.Root, "src/Battle/Fighters"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Split(File.ReadAllText(file), @"\W+")).ToHashSet();
        (int Item, int Buff)[] worn =
        [
            .. tables.Rows<BadgeTable>().SelectMany(badge => badge.Items).Select(level => (level.ID, level.BuffID)),
            .. tables.Rows<EnchantTable>().Select(enchantment => (enchantment.id, enchantment.BuffID)),
            .. tables.Rows<CrystalItemTable>().Select(crystal => (crystal.id, crystal.BuffID)),
        ];
        Repository.None(from one in worn
                        from function in tables.GetRoleBuffFunTable(one.Buff)!.data
                        let name = $"{(Buff_Function_Type)function.BuffFuctionType}"
                        // The four camps are counted from the first.
                        where !read.Contains(Regex.Replace(name, "_(Navy|SeaMonster|Other)$", "_Pirate"))
                        select $"item {one.Item}: no fight reads {name}");
    }
}
