/*
 * Loads the real tables, then files the maps of chapters, modes, isles and config, and the battle
 * triggers, in the shared DataMgr, where a fight finds them by map id or trigger file name.
 */
using Velmora.ContentBuilder;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Tests;

/// <summary>A game with the real tables, and every fight of the chapters and of the day's modes.</summary>
sealed class RealFights : TestGame
{
    public RealFights()
    {
        RealTables.Load();
        Content content = new(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "content"));
        // A map id met twice keeps the later entry, and config/map.json comes last.
        foreach (var map in Chapters.Maps(content).Concat(Modes.Maps(content)).Concat(Isles.Maps(content)).Concat(DarkIsles.Maps(content))
            .Concat(ContentBuilder.SunkenHall.Maps(content)).Concat(content.Json("config/map.json")))
            foreach (var item in MapItemData.CreateMapItems(map) ?? []) DataMgr.Instance.GetAllMaps()[item.id] = item;
        foreach (var file in content.Files("config", "triggers_*.json"))
            DataMgr.Instance.triggers_map[Content.Name(file)] = BattleTriggers.Read(JsonText.Read(content.Bytes(file), file));
    }
}
