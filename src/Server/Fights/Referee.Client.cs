using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Server;

// The rules of fights know no client. How strong heroes are, and where they fight, still comes from its models: here, and nowhere else.
partial class Referee
{
    readonly Lock preparing = new();
    Design? prepared;
    World? world;

    /// <summary>How a reported fight ends here. Whoever asks waits for it.</summary>
    internal int Replay(JsonValue record)
    {
        Prepare();
        return LogicBattleSimulator.ReplayBattle(CheckRecord.Read(record).Recorder);
    }

    /// <summary>Where the one who was chosen doesn't come along, somebody else leads.</summary>
    static int Leader(IBattleActor[] crew, int[] lives, int captain)
    {
        var there = crew.OfType<PlayerActor>().Where((_, place) => place >= lives.Length || lives[place] > 0).ToArray();
        return (Array.Find(there, hero => hero.ID == captain) ?? Array.Find(there, hero => hero.MayLead))?.ID ?? 0;
    }

    /// <summary>The rules need tables, maps and somebody who plays. Where a game runs beside the server, they are there already.</summary>
    void Prepare()
    {
        lock (preparing)
        {
            if (prepared == game.Design) return;
            prepared = game.Design;
            var begins = !World.Exists;
            if (begins) world = new(new() { Folders = new(content, content) });
            if (world is not null) prepared.ReadInto(DataTableMgr.Instance);
            if (begins)
            {
                // Switched off, he is there for the rules but does not start the game.
                new Node("Game").Add<GameMgr>().Enabled = false;
                GameMgr.Instance.Init();
            }
            // Fights are worked out side by side, and one that finds these constants half read would end differently.
            _ = BattleConfig.Instance;
            var maps = DataMgr.Instance.GetAllMaps();
            if (world is null && maps.Count > 0 || Package.Open("config", Path.Combine(content, "config.bin")) is not { } package) return;
            JsonValue Read(string name) => package.Load<TextAsset>(name) is { } file ? JsonText.Read(file.Bytes, name) : JsonValue.List();
            foreach (var record in Read("map.bytes"))
                foreach (var map in MapItemData.CreateMapItems(record) ?? []) maps[map.id] = map;
            foreach (var name in package.Paths.Select(Path.GetFileNameWithoutExtension).OfType<string>()
                .Where(name => name.StartsWith("triggers_")))
                DataMgr.Instance.triggers_map[name] = BattleTriggers.Read(Read(name + ".bytes"));
        }
    }

    public void Dispose()
    {
        if (world is null) return;
        DataMgr.Instance.Dispose();
        DataTableMgr.Dispose();
        world.Dispose();
    }
}
