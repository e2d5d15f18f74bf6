/*
 * Handlers that read the console's fields, send an order to the server and write the answer into
 * Player. Most go through Order, which runs its callback only when the reply's first entry is 0
 * and hands it the second entry; Request instead passes the things that come back to
 * RewardProcess. Player is changed only inside those callbacks, so a refused order leaves it as it
 * was. Input is checked before sending, and a bad value ends the handler there.
 */
namespace Velmora.Game;

// What the captain gets by order.
partial class UIGMPage
{
    /// <summary>
    /// The highest values that are accepted, themselves included; they are checked before anything
    /// is sent.
    /// </summary>
    const int highestLevel = 80, highestQuality = 13, mostStars = 5, badge = (int)EItemType.BADGE_ITEM;

    /// <summary>
    /// True from the first press of the button for all heroes; while it is true, further presses do
    /// nothing.
    /// </summary>
    bool AddedAllHero;

    /// <summary>
    /// Kind and mode come from the static table in InitializePage, so the button for Tili sends [3,
    /// 0]. The reply holds the new totals, which replace all four amounts and are not added to
    /// them. Inside the lambda, purse is that reply and hides the table of the same name.
    /// </summary>
    void OnClickAddItem(int kind, int mode) => Order<MasterPurse>("add_gm_money", [kind, mode], purse =>
    {
        (Player.Gold, Player.Credit, Player.CurrentStamina, Player.Energy) = (purse.Gulls, purse.Glints, purse.Wind, purse.Oil);
        Tell("操作成功!");
    }, "操作失败！");

    [Click(content + "Part2/BtnGainWupin")]
    void OnClickAddGoods()
    {
        // Empty fields are looked for first, because "" would also fail in Number and be reported
        // as a wrong type.
        if (Written("Part2/FrameID1") == "" || Written("Part2/FrameShuliang") == "") { Tell("ID和数量不能为空"); return; }
        if (!Number("Part2/FrameID1", out var id) || !Number("Part2/FrameShuliang", out var count)) { Tell("错误的类型"); return; }
        // The id is looked up locally, since the order needs the item's type as well; an unknown
        // id is never sent.
        if (VirtualItem.Creator(id) is not { } item) { Tell("GM_NO_SUCH_THING"); return; }
        if (item.Type != badge) { Request("add_gm_item", [item.Type, id, count]); return; }
        // Badges have an order of their own, whose payload comes in two shapes. The kind of its
        // second entry tells them apart: [5, 301, 20] is a stack and becomes SetItem(301, 5, 20),
        // with the id before the type, while [7, [..], [..]] drops the 7 and reads two badges.
        Order("gm_add_badge_enchant", [0, id, count], given =>
        {
            // Either a stack as [type, id, count], or the new badges behind a number without a meaning.
            if (given[1].Kind == JsonKind.List)
                RewardProcess.ProcessReward(RewardFrom.Unknown, [.. given.Skip(1).Select(ProtoItemInfo.CreateFromJson)], autoShow: false);
            else Player.Inventory.SetItem(given.Int(1), given.Int(0), given.Int(2));
            Tell("添加成功");
        });
    }

    /// <summary>An order that is answered with things.</summary>
    static void Request(string method, JsonValue args) => ProtocolProxy.Request<ProtoSimpleGetItem>(method, args, reply =>
    {
        // Without a reply there is neither a reward nor a message.
        if (reply is null) return;
        if (reply.Result != 0) { Refused("添加失败", reply.Result); return; }
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.items, autoShow: false);
        Tell("添加成功");
    }, popupWaiting: false);

    [Click(content + "Part2/BtnGainYingxiong")]
    void OnClickAddHero()
    {
        if (Written("Part2/FrameID2") == "") { Tell("英雄ID不能为空"); return; }
        const string qualities = "Part2/FramePinjie", stars = "Part2/FrameXingji";
        // An empty quality or star field gets "1" written into it, so that Number below can read
        // it and the page shows what was sent.
        foreach (var field in (string[])[qualities, stars]) if (Written(field) == "") GMContent.Find<Field>(field)?.Text = "1";
        if (!Number("Part2/FrameID2", out var id) || !Number(qualities, out var quality) || !Number(stars, out var star))
        {
            Log.E("错误的类型");
            Tell("输入错误，请不要继续犯2！");
        }
        else if (quality is < 0 or > highestQuality || star is < 1 or > mostStars) Tell("再乱填信息我就消失！");
        else if (id != 0 && quality != 0) AddHero(id, quality, star, () => Tell("添加成功"));
    }

    /// <summary>
    /// Sends one hero and takes the server's values over into the crew. The callback added runs
    /// only after success; a refusal is reported by Order.
    /// </summary>
    static void AddHero(int id, int quality, int star, Action? added = null) =>
        Order<MasterHero>("add_gm_fellow", [id, 1, quality, star], given =>
    {
        var crew = Player.FellowInventory;
        // A hero already in the crew is changed in place; otherwise a new actor is made, which
        // joins only after its values are set.
        var hero = crew.GetFellow(id) ?? PlayerActor.CreatePlayerActor(id);
        (hero.Level, hero.Exp, hero.Star, hero.Quality) = (given.Level, given.Exp, given.Star, given.Quality);
        // Only the first and the fourth skill take a level from the reply; an empty slot is passed
        // over.
        hero.SkillInSeq[0]?.Level = given.FirstSkill;
        hero.SkillInSeq[3]?.Level = given.LastSkill;
        if (!crew.ContainsID(id)) crew.AddFellow(hero);
        // Raised last, so that listeners find the hero in the crew with its new values.
        EventMgr.Raise(EID_UI_FELLOW_REFRESH, 0);
        added?.Invoke();
    });

    /// <summary>Once for each opening. People who never join a crew are left out.</summary>
    [Click(content + "Part2/BtnGainAllYingxiong")]
    void OnClickAddAllHero()
    {
        if (AddedAllHero) return;
        // Set before any reply is there, so that a second press cannot send the same orders again
        // while the first are under way.
        AddedAllHero = true;
        var crew = Player.FellowInventory;
        // Made into an array at once, because the crew grows as replies arrive and the last row
        // must be known below.
        var missing = DataTableMgr.Instance.Rows<RoleTable>().Where(row => HeroRules.IsHero(row.id) && !crew.ContainsID(row.id)).ToArray();
        // Only the last order carries the message: three missing heroes mean three orders and one
        // notice. With none missing the loop never runs, so missing[^1] is not reached.
        foreach (var row in missing) AddHero(row.id, 1, 1, row == missing[^1] ? () => Tell("添加成功") : null);
    }

    [Click(content + "Part2/BtnCleanBeiBao")]
    void OnClickCleanBeiBao() => Order("del_gm_item", [248, 1], _ =>
    {
        // The local bag is emptied only after the server has obeyed, so that the two agree.
        Player.Inventory.ClearAllItem();
        Tell("OnClearBeiBaoBack");
    });

    [Click(content + "Part2/BtnSettingPartyLevel")]
    void OnClickSetLevel()
    {
        if (!Number("Part2/FramePartyLevel", out var level)) return;
        // The range in this message is plain text and has to be changed together with
        // highestLevel.
        if (level is < 1 or > highestLevel) { Tell("等级设置已经超出范围，请确保所设置的等级在1-80之内！"); return; }
        // The payload is ignored: the level is the one typed in, and experience starts again at 0.
        Order("add_gm_level", [level], _ =>
        {
            (Player.Level, Player.CurrentExp) = (level, 0);
            Tell("操作成功!");
        });
    }

    /// <summary>
    /// Sets the VIP level, whatever the button's name says. The button of the same name in Part1 is
    /// another one and is bound in InitializePage.
    /// </summary>
    [Click(content + "Part2/BtnGainBaoshi")]
    void OnClickSetVip()
    {
        if (!Number("Part2/FrameBaoshi", out var level)) return;
        // Both credit and level come from the reply, not from the field.
        Order<MasterPatron>("add_gm_vip_level", [level], now =>
        {
            (Player.Credit, Player.VIPLv) = (now.Glints, (ushort)now.Level);
            Tell("操作成功!");
        });
    }

    [Click(content + "Part8/BtnAddMail")]
    void OnClickAddMail()
    {
        const int notice = 6, urgent = 1, seconds = 10;
        if (!Number("Part8/Mail", out var kind)) return;
        // A notice is no letter; it has its own order and leaves before a letter is built.
        if (kind == notice) { Order("add_gm_notice", [urgent, Say("棉花糖滚动！"), seconds], _ => Tell("添加成功")); return; }
        JsonValue none = JsonValue.List(), gifts = [[1, 1, 100], [1, 2, 100]];
        // Kinds 1 and 3 carry no gifts, 2 and 4 do. Every other number, such as 0 or 5, gets the
        // last letter, whose texts are written out here.
        JsonValue letter = kind switch
        {
            1 => [1, 1001, none, ["9", "5"], "", "", "", 2],
            2 => [1, 1001, gifts, ["9", "5"], "", "", "", 2],
            3 => [8, 8001, none, [""], "", "", "", 2],
            4 => [8, 8001, gifts, [""], "", "", "", 2],
            _ => [0, 0, gifts, none, Say("小白"), Say("你喜欢青椒还是胡萝卜？"), Say("棉花糖滚动！"), 2],
        };
        // Kind 4 goes out as public mail with gifts, kind 2 as ordinary mail with the same gifts.
        Order(kind is 3 or 4 ? "add_gm_public_email" : "add_gm_email", letter, _ => Tell("添加成功"));
    }

    [Click(content + "Part11/BtnBan")]
    void OnClickSendOff()
    {
        if (Number("Part11/Captain", out var captain) && Number("Part11/Ban", out var level))
            Order("add_gm_ban", [captain, level], _ => Tell("操作成功!"), "操作失败！");
        else Tell("错误的类型");
    }

    /// <summary>Everything that a hero wears. The server is asked once for each of its places.</summary>
    [Click(content + "Part4/BtnEquip")]
    void OnClickFullEquipLevel()
    {
        const int places = 6, levels = 9;
        if (!Number("Part4/SceneId", out var id)) { Log.E("cast error"); Tell("错误的类型"); return; }
        // Only a hero in the local crew is accepted, so a mistyped id does not cost six orders.
        if (Player.FellowInventory.GetFellow(id) is null) { Tell("GM_NO_SUCH_HERO"); return; }
        for (var place = 1; place <= places; place++)
        {
            // Kept in a variable of its own for each round, because the callbacks share the loop's
            // place, which is 7 once the loop is over. So only the sixth reply tells of success,
            // while each refusal is reported by itself.
            var last = place == places;
            Order("add_gm_equip_levelUp", [id, JsonValue.Null, levels], _ => { if (last) Tell("success"); });
        }
    }

    [Click(content + "Part6/BtnAddGem")]
    void OnClickAddGem() { if (Number("Part6/gemid", out var id)) Request("add_gm_treasure", [id, 1]); }
    [Click(content + "Part6/BtnAddGemFragment")] void OnClickAddGemFragment() => Request("add_gm_treasure_fragment", JsonValue.List());
    [Click(content + "Part6/BtnLoader")] void OnClickSwitchMaincity() => Pages.OpenPage(PAGE_ID_GEMLIST);

    [Click(content + "Part8/BtnGet")]
    void OnClickAddExp()
    {
        if (!Number("Part8/TeamEXP", out var points)) return;
        // Level and experience are both taken from the reply, so the client does not work out the
        // level itself.
        Order<MasterLevel>("add_gm_set_team_exp", points, now =>
        {
            (Player.CurrentExp, Player.Level) = (now.Exp, now.Level);
            Tell("添加成功");
        });
    }
}
