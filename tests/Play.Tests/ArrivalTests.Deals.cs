using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

partial class ArrivalTests
{
    const int equipment = (int)EItemType.EQUIP, gem = (int)EItemType.GEM, badge = (int)EItemType.BADGE_ITEM,
        hero = (int)EItemType.FELLOW, consumable = (int)EItemType.CONSUMABLE, aboard = 9001;
    const int chapters = SceneTypes.SCENE_TYPE_COMMON, storms = SceneTypes.SCENE_TYPE_ELITE, doors = SceneTypes.SCENE_TYPE_CHALLENGE;

    static DataTableMgr Tables => DataTableMgr.Instance;
    static PlayerActor Hero(int id) => Player.FellowInventory.GetFellow(id)!;
    static IEnumerable<ItemData> Items(IEnumerable<VirtualItem>? items) =>
        (items ?? []).Select(item => new ItemData(item.ID, item.Type, item.Count));
    static IEnumerable<ItemData> Contents(int chest) => Items(new BoxData(chest).BoxContent);
    static void Give(Server.Session session, int type, int id, int count) => session.Belongings.Give(type, id, count);

    /// <summary>Heroes, what they wear, and the bag.</summary>
    void Grow()
    {
        var bag = Player.Inventory;
        Deal(() => bag.RequestUseItem((int)EItemType.STAMINA_ITEM, 401, 1, 0));
        Deal(() => bag.RequestUseChestItem(9, 411, 3));
        Deal(() => bag.RequestSelectiveChestItem(35, 421, [JsonValue.List(consumable, 202, 25), JsonValue.List(consumable, 28, 3)]),
            // Each of the two wishes takes a chest.
            gives: () => [new(202, consumable, 25), new(28, consumable, 3), new(421, 35, -2)]);
        Deal(() => bag.RequestUseLevelBox(431));
        Deal(() => bag.RequestSellItem([new(200, consumable, 3), new(1, equipment, 1)]));
        Deal(() => Player.RequestSendGiftCode("HONEYTOAST"));

        Deal(() => Hero(aboard).RequestStarUp());
        Deal(() => Hero(9006).RequestUsePotion([VirtualItem.Creator(200, consumable, 5)]));
        Deal(() => Hero(9006).RequestLevelUp(0, 70, [VirtualItem.Creator(200, consumable, 50)], 0));
        Deal(() => Hero(aboard).RequestQualityUp());
        Deal(() => Hero(aboard).RequestSkillUp([1, 0, 0, 0]));
        Deal(() => Player.FellowInventory.RequestBuySkillPoint(), session =>
        {
            session.Role["skill points"] = JsonValue.List(ServerTime.Now, 0, 0, 0);
            (Player.FellowInventory.SkillPoint, Player.FellowInventory.SkillPointLastRefreshTime) = (0, ServerTime.Now);
        });
        for (var level = 1; level <= 3; level++) Deal(() => Hero(aboard).PotentialData!.RequestAddPotential(level, 5, 2));
        for (var kind = 1; kind <= 4; kind++)
        {
            Deal(() => Hero(aboard).ResetData!.RequestBackData(kind));
            var back = Hero(aboard).ResetData!;
            List<PlayerActorResetData.ItemStruct>[] all = [back.GetQualityBackData(false), back.GetLevelBackData(false),
                back.GetPotentialBackData(false), back.GetSkillBackData(false)];
            ItemData[] full = [.. all[kind - 1].Select(item => new ItemData(item.ID, item.Type, item.Count))];
            Deal(() => Hero(aboard).RequestReset(kind, 2), price: () => back.GetDataBackCost(kind), gives: () => full);
            // The price is no part of what the page says has come back.
            var told = ((HeroPlayerActor)Hero(aboard)).ResetRewards;
            if (!told.Select(item => (item.ID, item.Count)).SequenceEqual(full.Select(item => (item.ID, item.Count))))
                wrong.Add($"Of reset {kind} is told: {string.Join(", ", told.Select(item => $"{item.Count} {item.Name}"))}");
        }
        Deal(() => Player.FellowInventory.RequestAddFellow(9011));
        AdjutantCabinItem Cabin() => Player.FightTeamData.CurrentActiveTeamPrefab!.Actors[0].AdjutantData!.GetCabinByID(1)!;
        var before = Cabin().Level;
        Deal(() => Cabin().RequestLevelUp(0, 0, 0));
        if (Cabin().Level != before + 1) wrong.Add($"A cabin of level {before} has been furnished and has level {Cabin().Level}");

        EquipItemNew Piece(int item) => Player.Equip.AllEquipItem.First(piece => piece.ID == item && piece.WearActor is null);
        Deal(() => Player.Equip.RequestEquipItemLevelUp(Piece(7041), 1));
        for (var i = 0; i < 3; i++) Deal(() => Player.Equip.RequestEquipItemEnchant(Piece(7041), 1));
        Deal(() =>
        {
            var piece = Piece(7041);
            piece.EquipForConsume.Add(Player.Equip.AllEquipItem.Last(copy => copy.ID == 7041).EquipID);
            piece.RequestEquipBreakthough();
        }, session => Give(session, equipment, 7041, 1));
        Deal(() =>
        {
            var piece = Piece(7041);
            var (fitting, most) = (Tables.GetEquipTable(7041)!.CrystalAttrType, Tables.GetEquipTable(7041)!.CrystalLevel);
            piece.EnchantData.ChooseCrystal = new(Tables.Rows<CrystalItemTable>()
                .First(row => row.Level <= most && fitting.Contains(row.AttrType)).id);
            piece.RequestEquipEnchant();
        });
        Deal(() => Piece(7041).RequestEquipReset(), gives: () => Player.Equip.GetResetMaterials([Piece(7041)]));
        Deal(() => Player.Equip.RequestEquipItemMelt([Piece(7041), Piece(7042)], []),
            gives: () => Items(Player.Equip.GetMeltMeterials([Piece(7041), Piece(7042)])));
        Deal(() => Player.Equip.RequestEquipCombine(17008));
        Deal(() => Player.Equip.RequestCrystalCombine(302, 2));
        Deal(() => Player.FightTeamData.CurrentActiveTeamPrefab!.Actors[0].RequestAllEquipUp(),
            session => { foreach (var piece in session.Role["equipment"]) piece[3] = 1; });

        GemItem[] Loose() => [.. Player.GemMgr.AllGems.Where(gem => !gem.Equiped && gem.ID == 5001)];
        Deal(() => Player.GemMgr.RequestCompoundFragment(5001), session => Give(session, gem, 5001, 12));
        // From this level on others of its kind go into a gem that wakes.
        var hungry = Enumerable.Range(0, 20).First(level => GemItem.GetQualityUpMaterial(5001, level)!.Any(cost => cost.Type == gem));
        Deal(() =>
        {
            var (one, others) = (Loose()[0], Loose()[1..]);
            one.GemForConsume = [.. others.Take(GemItem.GetQualityUpMaterial(one.ID, hungry)!.Where(cost => cost.Type == gem)
                .Sum(cost => cost.Count)).Select(other => other.GemID)];
            one.RequastQualityUp();
        }, session => { foreach (var one in session.Role["gems"].Where(one => one.Int(1) == 5001)) one[3] = hungry; });
        Deal(() => Loose()[0].RequastBless(5));
        Deal(() => Loose()[0].RequestReset(1));
        Deal(() => Player.GemMgr.RequestGemItemMelt([Loose()[0].GemID, Loose()[1].GemID]),
            gives: () => Items(Player.GemMgr.GetMeltMeterials(Loose()[..2].ToList())));
        Deal(() => Player.GemMgr.RequestOpenBox(GemData.OpenOneBox), price: () => 0);
        Deal(() => Player.GemMgr.RequestOpenBox(GemData.OpenTenBox), price: () => Player.GemMgr.BuyTenBoxPrice);

        var badges = BadgeManager.Instance;
        BadgeItem[] Simple() => [.. badges.BadgeItems.Where(badge => badge.Star == 1 && badge.FellowId == 0)];
        Deal(() => badges.RequestBadgeMergeStar([.. Simple().Take(4).Select(badge => badge.InstanceId)]));
        Deal(() =>
        {
            var pair = Simple().GroupBy(badge => badge.ID).First(kind => kind.Count() > 1).ToArray();
            badges.RequestBadgeLevelUp(pair[0].InstanceId, pair[1].InstanceId);
        });
        Deal(() => badges.RequestBadgeReborn(badges.BadgeItems.First(badge => badge.Level > 0).InstanceId));
        Deal(() => badges.RequestBadgeAddEnchant(badges.BadgeItems.First(badge => badge.Star > 3).InstanceId, 32001));

        Deal(() => Player.TempInventory.RequestItemList(),
            session => { for (var i = 0; i < 3; i++) Quay.Leave(session, equipment, 7010); });
        Deal(() => Player.TempInventory.RequestGetTempItem(1, 0));
        Deal(() => Player.TempInventory.RequestGetTempItem(0, 1));
    }

    static DungeonItem At(int type, int scene, int stage)
    {
        var place = Player.SceneMgr.GetSceneItem(type, scene) ?? new(scene, type);
        (Player.SceneMgr.CurSceneItem, Player.SceneMgr.StartedBattle) = (place, false);
        return place.CurrentDungeon = place.GetDungeonItem(stage) ?? new(scene, stage);
    }

    static DungeonItem Here => Player.SceneMgr.CurSceneItem!.CurrentDungeon!;

    void Won(Action begin, Action end, Action<Server.Session>? first = null)
    {
        Deal(begin, first);
        Pass(TimeSpan.FromMinutes(3));
        Deal(end);
    }

    /// <summary>Chapters, and everything that is fought for each day.</summary>
    void Fight()
    {
        var scenes = Player.SceneMgr;
        const int chapter = 10001, stage = 1000101, storm = 20001, gale = 2000101, door = 50001, room = 5000101;
        Won(() => At(chapters, chapter, stage).RequestStartDungeon(), () => Here.RequestEndDungeon(3, 1));
        Deal(() => { At(chapters, chapter, stage); scenes.RequestSweep(chapters, chapter, stage, 10); });
        Deal(() => { At(storms, storm, gale); scenes.RequestSweep(storms, storm, gale, 2); });
        Deal(() => { At(storms, storm, gale); Player.VIP.RequestBuyEliteCnt(); },
            price: () => Player.VIP.GetFreshEliteCost(Here.PurchaseNumber));
        Deal(() => scenes.RequestSweep(storms, storm, gale, 1));
        Deal(Player.VIP.RequestBuyEliteCnt, price: () => Player.VIP.GetFreshEliteCost(Here.PurchaseNumber));
        Deal(() => { At(chapters, chapter, stage); scenes.RequestSceneReward(scenes.CurSceneItem!.StarsFor(0)); },
            gives: () => Contents(Tables.GetSceneSettingTable(chapter)!.Chest[0]));
        Won(() => At(doors, door, room).RequestStartDungeon(), () => Here.RequestEndDungeon(3, 1));
        Deal(() => { At(doors, door, room); scenes.RequestSweep(doors, door, room, 1); });

        foreach (var mode in (Game.DayFights[])[scenes.GoldResourceScene, scenes.ExpResourceScene, scenes.GoldClashScene,
            scenes.MagicClashScene])
        {
            var clash = mode as Game.ClashFights;
            Won(() => { mode.Choose(mode.ResourceSceneItem[0]); mode.RequestEnterBattle(); }, () =>
            {
                mode.DamageRatio = 100;
                clash?.TimeCost = 9000;
                mode.RequestEndDungeon(won: true);
            });
            Deal(() => mode.RequestSweep());
            if (clash is null) continue;
            Func<int, int> price = clash == scenes.GoldClashScene ? Player.VIP.GetBuyGoldClashCntCost : Player.VIP.GetBuyMagicClashCntCost;
            for (var i = 0; i < 2; i++) Deal(() => clash.RequestBuy(1), price: () => price(clash.HaveBuyCount));
            Deal(() => clash.RequestReward(clash.ResourceSceneItem[0].SceneID, 0),
                gives: () => clash.Rewards(clash.ResourceSceneItem[0].SceneID)!.GetRewardByIndex(0)!);
        }
        const int rock = SceneTypes.SCENE_TYPE_RESOURCE_GOLD;
        var boss = Tables.GetGoldSceneTable(1)!.FightSceneID;
        void Anew(Server.Session session) => session.Role["tries"].Remove("rock");
        Won(() => At(rock, boss / 100, boss).RequestStartDungeon(), () => Here.RequestEndResourceDungeon(3, 1, 100), Anew);
        Deal(() => At(rock, boss / 100, boss).RequestSuperResourceDungeon(2), Anew);

        var steps = Player.TowerMgr;
        Deal(() => steps.RequestTowerInfo());
        Won(() => { steps.AlignScene(0); steps.RequestStartTower(); }, () => steps.RequestEndTower(3, 1));
        Deal(() => steps.RequestRepair(), session =>
            session.Role["tower"]["floors"][steps.Current!.Level - 1][1] = steps.Current.BrokeTimestamp = ServerTime.Now,
            price: () => steps.Current!.RemainDiamonds);

        var fingers = Player.SnatchMgr;
        Deal(fingers.RequestEnemyData);
        Deal(() => fingers.RequestSearch(500101, 10));
        Won(() => fingers.RequestStartSnatch(500101, 1, SnatchData.TypeSnatch), () => fingers.RequestEndSnatch(1));

        foreach (var loft in (LoftData[])[Player.NetLoft, Player.GreatLoft])
        {
            var name = loft.IsGreat ? "great loft" : "loft";
            Deal(() => loft.RequestInfo());
            Won(() => loft.RequestFight(loft.Shown[0]), () =>
            {
                loft.RequestEnd(won: false);
                Play(Hand.See("UIMessage/row/PoptxtGet"));
            });
            Won(() => loft.RequestFight(loft.Shown[0]), () => loft.RequestEnd(won: true));
            for (var chest = 0; chest < LoftRules.Chests.Count; chest++)
                Deal(() => loft.RequestChest(chest), session => session.Role["tries"][name] = JsonValue.List(ServerTime.Today, 5, 0));
            Deal(() => loft.RequestBand(0), session => session.Role[name]["best"] = 1,
                gives: () => [new((int)EItemID.DIAMOND, money, LoftRules.Once(0))]);
            Deal(() => loft.RequestBuy(2));
        }
        UIManager.Instance.CloseAllOpenedPages();
        Settle();
        Apply("global_ranksvc_open_box", [1, 1], reply => reply[0], reply => reply[1]);
    }

    /// <summary>For what only a page of its own asks: it takes these parts of the answer.</summary>
    void Apply(string method, JsonValue args, params Func<JsonValue, JsonValue>[] parts) =>
        Deal(() => new Gate().Send(method, args, reply =>
        {
            foreach (var part in parts) Intake.Apply(ProtoItemInfo.ParseArray(part(reply)));
        }), what: method);

    /// <summary>Ships, and wherever they go.</summary>
    void Sail()
    {
        var yard = Player.Ship;
        var last = yard.AllShips.Where(ship => ship.IsUnLock).MaxBy(ship => ship.ShipID)!.ID;
        Deal(() => yard.RequestShipUnlock([last]), session =>
            session.Role["ships"][0] = JsonValue.ListOf(session.Role["ships"][0].SkipLast(1)));
        var own = yard.AllShips.First(ship => ship.IsUnLock);
        Deal(() => yard.RequestShipLevelUp(own));
        Deal(() => yard.RequestShipPartLevelUp(own.ShipID, 0, own.ShipParts[0]));
        Deal(() => yard.RequestShipSkillLevelUp(own.ShipID, own.ShipSkillList[0]));

        var letters = SeaBattleManager.Instance;
        for (var i = 0; i < 2; i++) Deal(() => letters.RequestRefresh(1, null), price: () => letters.GetRefreshPrice(1));
        Deal(() => letters.RequestQuicklyFight(letters.Activities[0]),
            session => session.Role["letters of war"]["ever"] = session.Role["letters of war"]["offer"].Copy());
        for (var chest = 1; chest <= 3; chest++)
            Deal(() => letters.RequestActivityOver([1], reply => Intake.Apply([.. reply!.consume_list, .. reply.item_list])),
                price: () => letters.GetOpenChestPrice(chest));

        var freight = Player.CrossServiceResourceMgr;
        Deal(() => freight.RequestGetMyFreightInfo());
        Deal(() =>
        {
            freight.CurrentDifficulty = freight.Ports.First(port => port.IsOpen).DifficultList[0];
            freight.CurrentShip = freight.ResourceShipList[0];
            freight.RequestGoSailing();
        });
        for (var i = 0; i < 2; i++)
            Deal(() => freight.RequestSpeedUp(), price: () => Player.VIP.GetBuyFreightAccelerateCost(freight.AccelerateNumber));
        for (var i = 0; i < 2; i++)
            Deal(() => freight.RequestBuyRobNum(1), price: () => Player.VIP.GetBuyFreightRobCost(freight.BuyRobNumber));
        Deal(() => { freight.EnemyShip = freight.EnemyShipList[0]; freight.RequestEnterBattle(); });
        Deal(() => freight.RequestEndBattle(1, null));
        Pass(TimeSpan.FromHours(9));
        Deal(() => freight.RequestGetReward());

        var trade = yard.ShipTrade;
        Deal(() => { trade.TurnDay(); trade.RequestShipTradeState(); });
        Deal(() => trade.RequestShipTradeRefreshGoods(), price: () => trade.RefreshPrice);
        Deal(() => trade.RequestShipTradeBestRefreshGoods(), price: () => trade.BestRefreshPrice);
        Deal(() => trade.RequestShipTradeEnd(), session =>
        {
            const int homewards = 102;
            var voyage = Trade.Voyage(session);
            (voyage["state"], voyage["since"], voyage["chits"], voyage["ship"]) = (homewards, ServerTime.Now - 100_000, 9000, 1);
        });

        var expedition = Player.ExpeditionMgr;
        var sea = expedition.Battlefields.First(sea => sea.IsOpen);
        Deal(() => expedition.RequestGetSceneInfo(sea.SceneID));
        Deal(() => sea.DungeonItems[0].RequestEnterBattle());
        Deal(() => sea.DungeonItems[0].RequestEndBattle(1, null), gives: () => sea.DungeonItems[0].Box);
        for (var i = 0; i < 2; i++) Deal(() => expedition.RequestBuyShipRepairNum(1),
            price: () => Player.VIP.GetBuyExpeditionRepairShipCntCost(expedition.BuyRepairNumber));
        for (var i = 0; i < 2; i++)
        {
            Deal(() => expedition.RequestResetScene(sea.SceneID), price: sea.GetResetCost);
            Deal(() => sea.DungeonItems[0].RequestEnterBattle());
            Deal(() => sea.DungeonItems[0].RequestEndBattle(1, null), gives: () => sea.DungeonItems[0].Box);
            // Price and boxes go by all new starts of the day, on whichever sea.
            sea = expedition.Battlefields.Last(sea => sea.IsOpen);
        }

        var dice = TreasureShipGameData.Instance;
        Deal(() => dice.RequestTreasureShipGameGetDailyDice());
        var rules = Tables.GetTreasureShipGameCommonInfoTable()!;
        for (var i = 0; i < 3; i++) Deal(() => dice.RequestTreasureShipGameBuyDice(),
            price: () => rules.DicePrice[dice.gameInfo.buyDiceTimes],
            gives: () => [new((int)EItemID.Dice, consumable, rules.DiceNumber[dice.gameInfo.buyDiceTimes])]);
        Deal(() => dice.RequestTreasureShipGameDoDice(10));
        Deal(() => dice.RequestTreasureShipGameDoDiceWithBoss(10));
        Deal(() => dice.RequestTreasureShipGameGetMinimumRewards(), session => session.Role["dice"]["filled"] = 100);

        var caves = Player.SceneMgr.TreasurePlaySceneMgr;
        Deal(() => caves.RequestTreasurePlayChooseLevel(1, 1));
        Deal(caves.DoSkipBattle);
        // No odd door stands open.
        Deal(() => caves.RequestTreasurePlaySweepDungeon(),
            session => session.Role["dark isles"]["isles"]["1"] = JsonValue.List(1, 0, 0, 0L, 0, 1));

        var cards = Player.Explore;
        void Lie(Server.Session session, int card) => session.Role["sea cards"]["cards"] =
            JsonValue.ListOf(session.Role["sea cards"]["cards"].Select(_ => (JsonValue)card));
        Deal(() => cards.RequestBoard());
        Deal(() => cards.RequestTurn(cards.AllExploreItems.First(cards.CanTurn), (_, _) => { }), session => Lie(session, CardRules.Chest));
        Won(() =>
        {
            cards.Chosen = cards.AllExploreItems.First(cards.CanTurn);
            cards.RequestStartFight();
        }, () => cards.RequestEndFight(1), session => Lie(session, CardRules.Navy));
        Deal(() => cards.RequestRepair(() => { }), session => session.Role["sea cards"]["hull"] = 1, price: () => cards.Price);
        Deal(() => cards.RequestRepair(() => { }), session => session.Role["sea cards"]["hull"] = 1, price: () => cards.Price);

        var chart = WorldExploreData.Instance;
        Deal(() => chart.RequestWorldExploreMap());
        var next = Enumerable.Range(0, ChartRules.Points).First(to => ChartRules.Leads(chart.CurrentPoint, to));
        Deal(() => chart.RequestWorldExploreMove(next), session => { foreach (var point in session.Role["chart"]["map"]) point[0] = 3; });
        Deal(() => chart.RequestWorldExploreMove(chart.CurrentPoint));

        var isles = Player.TheWorldOfAdventureData;
        Deal(() => isles.RequestGetAdventureBoxInfo(-1), session => session.Role["isles"]["chests"] = JsonValue.List());
        var first = isles.GetAdventureSceneItemList()[0];
        Deal(() => isles.RequestGetAdventureBoxReward(first.SceneItem.Id), gives: () => Items(first.BoxDataList[0].BoxContent));
        Deal(() => isles.RequestGetAdventureBoxReward(first.SceneItem.Id,
            first.AdventureDungeonItems.First(stage => stage.BoxData is not null).DungeonItem.Id));
        Deal(() => isles.RequestStartAdventureSceneSweep(-1, 1));
        Deal(() => isles.RequestBuyAdventureSceneSweep(-1),
            session => session.Role["tries"]["island finish"] = JsonValue.List(ServerTime.Today, 50, 0),
            price: () => isles.GetCurrentSweepRemainCost(-1));
        Deal(() => isles.RequestGetSweepReward(-1, -1, 1));
        var luggage = Look(session => int.Parse(session.Role["isles"]["luggage"].Pairs.First().Key));
        Deal(() => isles.RequestOpenAdventureTreasureBox(luggage / 100, luggage));
        Deal(() => isles.RequestBuyBoxScoop(luggage / 100, luggage));
        Deal(() => isles.RequestGetAdventureTreasureReward(luggage / 100, luggage, [0, 1]));
        Won(() =>
        {
            (isles.CurrentSelectedScene, isles.CurrentSelectedDungeon) =
                (isles.GetCurrentCanEnterSceneItem(), isles.GetCurrentCanEnterDungeonItem());
            isles.RequestStartDungeon();
        }, () => isles.RequestEndDungeon(1));
        var quickest = Tables.Rows<AdventureRankRewardTable>().First().id;
        Change(session =>
        {
            var week = (ServerTime.Today - 1) / 7;
            (session.Store[$"isles/{session.Harbour}"]["week"], session.Store[$"isles/{session.Harbour}"]["quickest"]) =
                (week, new JsonValue { [$"{quickest}"] = JsonValue.List(session.Player) });
        });
        Apply("receive_adventure_rank_reward", [quickest], reply => reply);
        Apply("send_adventure_danmu", [quickest, "Ahoy!"], reply => reply[0]);
        UIManager.Instance.CloseAllOpenedPages();
    }

    /// <summary>The Long Table and its houses.</summary>
    void Sit()
    {
        int Flag(int kind) => Tables.Rows<AllianceIconAndColorTable>().First(row => row.EntryType == kind).id;
        Deal(() => Player.GuildMgr.RequestCreateGuild("Lamps", Flag(1), Flag(2)));
        Deal(() => Player.GuildMgr.RequestGuildInfo(), session =>
        {
            const int plenty = 10_000_000;
            var (guild, deeds) = (session.Guild, session.Role["tasks"]["today"]);
            // Half of them have somebody in the yard.
            foreach (var others in MadeUp.In(session.Server, session.Harbour).Chunk(MadeUp.Guilds).Take(4))
                guild.Seat(others[0], Guild.Member);
            Guilds.Life(session.Role)["honour"] = plenty;
            GuildTasks.Share(guild, 0, days: 1);
            (guild.Kept["stores"], guild.Kept["fame"]) =
                (plenty, session.Tables.Rows<AllianceAchievementTable>().Last().id);
            foreach (var building in (int[])[Guild.Table, Guild.Yard, Guild.Fame]) guild.Kept["buildings"][$"{building}"] = plenty;
            guild.Kept["best"] = new JsonValue { ["1"] = 99, ["2"] = 99, ["3"] = 99 };
            foreach (var row in session.Tables.Rows<AllianceHonorPublicTaskTable>())
                guild.Kept["together"]["done"][Tasks.Name(row.TaskType, row.TaskAim[0])] = plenty;
            foreach (var row in session.Tables.Rows<AllianceHonorDailyTaskTable>())
                deeds[Tasks.Name(row.TaskType, row.TaskAim[0])] = plenty;
        });
        var guild = Player.GuildMgr.CurGuildItem!;
        Deal(() => guild.BuildingData.GetBuild(Guild.Shop)!.RequestDonate(0));
        Deal(() => guild.RequestAllianceReceiveDailyReward(), gives: () => guild.CurrentAchievementInfo!.DailyRewards);
        Deal(() => guild.RequestAllianceHonourDailyTaskList());
        Deal(() => guild.RequestAllianceHonourPublicTaskList());
        Deal(() => guild.RequestAllianceDungeonTaskList());
        Deal(() => guild.HonourPersonalTask.First(task => task.CanClaim).RequestReceiveReward(),
            gives: () => guild.HonourPersonalTask.First(task => task.CanClaim).Rewards);
        Deal(() => guild.HonourGuildTask.First(task => task.CanClaim).RequestReceiveReward());
        Deal(() => guild.GuildDungeonTask.First(task => task.CanClaim).RequestReceiveReward());
        Deal(() => guild.RequestAllianceReceiveBoxReward(guild.HonourBoxs.Values.First().ID));

        var yard = guild.TrainingData;
        Deal(() => yard.RequestTrainingState());
        Deal(() => yard.GuildTrainingInfos[0].RequestGetTrainingNPC());
        Deal(() => { yard.GuildTrainingInfos[0].MyFellow = Hero(aboard); yard.GuildTrainingInfos[0].RequestStartTraining(); });
        Deal(() => yard.RequestTrainingAcceleratedState());
        Deal(() => yard.RequestAccelerateTraining(yard.TrainingMember[0].ID));

        Deal(() => guild.RequestAllianceSceneList());
        var hall = guild.GulidDungeons[0];
        var scene = (int)hall.DungeonIDs[0];
        Deal(() => guild.RequestOpenGuildDungeon(hall.Type, scene));
        hall = guild.GulidDungeons[0];
        Deal(() => hall.RequestAllianceSceneInfo(scene));
        Deal(() =>
        {
            (guild.CurrentSceneType, guild.CurrentSceneID, guild.CurrentDungeonID) =
                (hall.Type, scene, GuildDungeonItem.StageId(scene, 1));
            guild.RequestStartGuildDungeon();
        });
        Deal(() => hall.RequestAllianceReceiveChest(scene, 0), session =>
        {
            var rooms = session.Guild.Kept["halls"][$"{hall.Type}"];
            rooms["rooms"] = JsonValue.ListOf(rooms["rooms"].Select(_ => (JsonValue)0));
        });

        // Thursday: the first evening of the Regatta, and the hero in the yard has long done.
        Pass(TimeSpan.FromDays(1));
        Deal(() => yard.GuildTrainingInfos[0].RequestGetTrainingReward());
        Deal(() => Player.GuildBattleData.RequestGuess(Look(session => Regatta.Of(session.Server, session.Harbour) is var regatta
            ? regatta.Sailing.First(guild => regatta.RaceOf(guild) >= 0) : 0)));
        // Sunday: the Wall of Fame.
        Pass(TimeSpan.FromDays(3));
        Deal(() => guild.RequestAllianceReceiveWeeklyReward());
    }

    /// <summary>Orders something for money and pays; gives the shop's receipt.</summary>
    string Pay(int offer) => services.Look(game =>
    {
        var session = game.Sessions.Single(session => session.AtPlay);
        var order = Orders.Make(session, [offer])[1];
        return HarbourShop.Pay(game, order.Text(0), $"{session.Player}", $"{order.Int(1)}", order.Text(2)).Text("receipt");
    });

    /// <summary>What the days bring, shops, patrons, the tavern and its rooms.</summary>
    void Wait()
    {
        var patron = Player.VIP;
        for (var i = 0; i < 3; i++)
        {
            Deal(patron.RequestBuyStamina, price: () => patron.GetStaminaCost(Player.StaminaBuyCnt),
                gives: () => [new((int)EItemID.STAMINA, money, PurchaseRules.Wind)]);
            Deal(patron.RequestBuyEnergy, price: () => patron.GetBuyEnergyCost(Player.EnergyBuyCnt),
                gives: () => [new((int)EItemID.ENEGY, money, PurchaseRules.Oil)]);
            Deal(patron.RequestBuyGold, price: () => patron.GetBuyGoldCCost(Player.GoldBuyCnt));
        }
        const int chest = 4885;
        Deal(() => patron.RequestBuyVipPackage(chest, 0), price: () => Tables.GetVipChargeTable(chest)!.ReducedPrice,
            gives: () => Contents(chest));
        foreach (var offer in Tables.Rows<VipChargeTable>().Where(row => row.IsMonth is VipOffer.Card or VipOffer.Carrier).ToArray())
        {
            var (card, receipt) = (offer.IsMonth == VipOffer.Card, Pay(offer.id));
            Deal(() => { if (card) Player.RequestExchargeAndroid(receipt); else Player.RequestExchargeAppStore("store", receipt); });
            Deal(() =>
            {
                if (card) Player.MonthCard.GetMonthCard(offer.id)!.RequestMonthCardReceive();
                else Player.LianTongPackage.GetPackage(offer.id)!.RequestPackageReceive();
            });
        }

        var friends = Player.Friend;
        Deal(() => friends.RequestLists());
        Deal(() => friends.RequestGive(friends.AllFriends));
        // Of some, those of several days: 0 stands for one, -1 for two.
        var waiting = 0;
        Change(session => waiting = session.Role["friends"]["favours"].Pairs.Sum(favour => 1 - favour.Value.Int()));
        Deal(() => friends.RequestCollect(friends.AllFriends.Where(friend => friend.HasFavour)),
            gives: () => [new((int)EItemID.FRIEND_POINT, money, waiting)]);

        Change(session => session.Guild.Kept["buildings"][$"{Guild.Shop}"] = 10_000_000);
        const int harbour = ShopRules.Supplies;
        foreach (var shop in Tables.Rows<ShopTable>().Select(row => row.id).Where(shop => shop is not (harbour or 1)).ToArray())
        {
            Deal(() => Player.Shop.RequestShopList(shop));
            foreach (var good in Player.Shop.GetShopItems(shop)!.ToArray())
                Deal(() => Player.Shop.RequestSellItem(shop, good.Index, 1), gives: () => [new(good.ID, good.Type, good.Count),
                    .. good.Prices.Select(price => new ItemData(price.ID, price.Type, -price.Count))]);
        }
        for (var i = 0; i < 3; i++) Deal(() => Player.Shop.RequestShopRefresh(6, 2),
            price: () => Player.Shop.RefreshPrice(6, items: false)!.Value.Cost.Count);
        Deal(() => Player.Shop.RequestBuySpecialItem(362, 2), gives: () => [new(200, consumable, 2)]);

        void Do(Server.Session session)
        {
            // A grown captain has claimed all that he had done.
            session.Role["tasks"]["past"] = JsonValue.List();
            foreach (var counts in (string[])["ever", "today"])
                foreach (var row in session.Tables.Rows<TaskInfoTable>())
                    session.Role["tasks"][counts][Tasks.Name(row.TaskType, row.TaskValue[0])] = 1_000_000;
        }
        var tasks = TaskMgr.Instance;
        foreach (var (week, begins) in new (LoginWeek, int)[] { (Player.SevenDaysData, 0), (PartyDayActivityData.Instance, 7),
            (Player.ThirdWeekActivityData, 14), (Player.FourthWeekActivityData, 21) })
        {
            Deal(() => week.RequestGetSevenDaysWelfare(2), session =>
            {
                session.Record["register_time"] = ServerTime.Now - (begins + 6) * 86_400;
                session.Role["weeks"] = JsonValue.Map();
            });
            Deal(() => week.RequestBuySevenDaysGift(3, 0), price: () => week.SevenDayInfos[2].HalfPriceItems[0].afterPrice,
                gives: () => [week.SevenDayInfos[2].HalfPriceItems[0].item]);
            if (week != Player.SevenDaysData) Deal(() => week.RequestTaskReward(week.SevenDayInfos[0].TodayTarget[0]), Do,
                gives: () => Items(week.SevenDayInfos[0].TodayTarget[0].Reward));
        }
        Deal(Player.RequestGetVorn);
        // A grown captain has claimed whatever he could.
        Deal(() => tasks.RequestTaskList(), session => { Do(session); session.Role["tasks"]["past"] = JsonValue.List(); });
        for (var list = 1; list <= 2; list++)
        {
            Deal(() => tasks.RequestTaskReward(tasks.GetTaskList(list)!.First(task => task.IsClaimable)),
                gives: () => Items(tasks.GetTaskList(list)!.First(task => task.IsClaimable).Reward));
            Deal(() => tasks.RequestGetAllTaskReward(list));
        }
        Deal(tasks.RequestGetTaskScoreState);
        Deal(() => tasks.RequestGetTaskScoreBoxReward(tasks.TaskBoxScoreList[0]),
            gives: () => Items(tasks.TaskBoxDic![tasks.TaskBoxScoreList[0]].BoxContent));

        Deal(() => Player.RequestChangeNickName("Bird"), session => session.Record["change_nickname_times"] = 1);
        Deal(() => Player.SignIn.RequestSignIn(0), session => session.Record["register_time"] = ServerTime.Now - 60 * 86_400);
        Deal(() => Player.SignIn.RequestSignIn(5), session =>
            session.Role["sign-in"]["signed"] = JsonValue.ListOf(Enumerable.Range(1, 27).Select(day => (JsonValue)day)));
        Deal(() => Player.SignIn.RequestSignInPrize(7), gives: () => Items(Player.SignIn.Chest[0].BoxContent));

        // Somebody who is aboard already comes twice, as does a stranger, and somebody's keepsakes lie beside him.
        const int stranger = 9026;
        var gifts = JsonValue.List(JsonValue.List(hero, aboard, 2), JsonValue.List(hero, stranger, 2), JsonValue.List(badge, 31101, 2),
            JsonValue.List((int)EItemType.SOUL, aboard + PlayerActorUtil.SoulOffset, 3),
            JsonValue.List(money, (int)EItemID.LEAGUE_EXP, 400_000), JsonValue.List(money, (int)EItemID.STAMINA, 10));
        Deal(() => { Player.Mail.HasNewMail = true; Player.Mail.RequestMailList(); }, session =>
        {
            (session.Record["level"], session.Record["exp"]) = (50, 0);
            for (var i = 0; i < 2; i++) Mail.Send(session.Role, session.Design, 1, 1, gifts);
        });
        // The badges lie there one by one.
        Deal(() => Player.Mail.MAilList.First(mail => mail.Reward.Length == gifts.Count + 1).RequestGetMailReward());
        // The weeks of somebody who came long ago are over. Their letter mustn't come only between two presses.
        Deal(() => Player.Mail.RequestCheckAllMail(), session => session.Settle());

        for (var kind = 1; kind <= 4; kind++) Deal(() => Player.Lottery.RequestLotterty(kind, kind % 2 == 0 ? 10 : 1));
        Deal(() => Player.Lottery.RequestLotteryFavourableReward(9012, 60), session => session.Role["tavern"]["favour"] = 60);
        foreach (var room in (RoomLotteryData[])[Player.ActivityLottery, Player.EquipLottery])
        {
            while (!room.CanStart()) Pass(TimeSpan.FromDays(1));
            Deal(() => room.RequestLotteryStatus());
            Deal(() => room.RequestLotterty(2, 10));
            var needed = room.GetCurrentFavourableMaxValue(0);
            Deal(() => room.RequestLotteryFavourableReward(room.Room!.Choices[needed]!.RewardItemList[0].ID, needed),
                session => session.Role["rooms"][$"{room.ActivityGroupID}"]["favour"] = needed);
        }

        var papers = UrsinaCard.Instance;
        Pass(papers.TodayStartTime.AddDays(1).AddSeconds(papers.PrepareSeconds + 5) - ServerTime.Date);
        Deal(() => papers.RequestGetCards());
        Deal(() => { if (papers.SelectValidIndices() is [var one, var two, var three]) papers.RequestValidateResult(one, two, three); });
    }
}
