using Velmora.Engine;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>A server with the real tables, and captains who are grown before they come.</summary>
sealed class Harbour : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("harbour").FullName;
    readonly Dictionary<string, Sailor> sailors = [];
    readonly int level;
    Services services;

    string Data => Path.Combine(folder, "data");
    Services Open()
    {
        var opened = new Services(Data, folder, level: level, masters: GameMaster);
        opened.Look(server => server.Upkeep.IsStrict = true);
        // Sailors say nothing by themselves, however long a test takes.
        opened.Look(server => server.Patience = TimeSpan.MaxValue);
        return opened;
    }
    /// <summary>The account that may give orders.</summary>
    public const string GameMaster = "overseer";

    /// <param name="grown">What their records say.</param>
    public Harbour(JsonValue grown, params string[] names) : this(0, grown, names) { }
    /// <param name="level">They have what somebody of this level would have.</param>
    public static Harbour Grown(int level, params string[] names) => new(level, new(), names);

    Harbour(int level, JsonValue grown, string[] names)
    {
        this.level = level;
        Ahead = default;
        Disk.Write(Path.Combine(folder, "sysconfig/systable"), RealTables.Bytes);
        Disk.Write(Path.Combine(folder, "server.key"), FrameTests.ServerKey.Private);
        services = Open();
        foreach (var name in names)
        {
            Sailor.Account(services.Ports, "regist", name, "red sails");
            using var sailor = new Sailor(services.Ports);
            Ids[name] = sailor.Login(name).Long("id");
        }
        Edit(role => { foreach (var (field, value) in grown.Pairs) role["record"][field] = value.Copy(); });
        foreach (var name in names) Come(name);
    }

    public Dictionary<string, long> Ids { get; } = [];
    public Sailor this[string name] => sailors[name];
    /// <summary>Where the services are now.</summary>
    public JsonValue Ports => services.Ports;

    /// <summary>Asks the server itself.</summary>
    public T Look<T>(Func<GameServer, T> question) => services.Look(question);

    /// <summary>How far the server's clock is set forward from the noon at which it began.</summary>
    public TimeSpan Ahead { get => ServerTime.Ahead - noon; set => ServerTime.Ahead = noon + value; }
    readonly TimeSpan noon = Noon.Away;
    /// <summary>Sets the server's clock.</summary>
    public DateTime Date { set => ServerTime.Ahead = ServerTime.Until(value); }

    /// <summary>Goes on to the next noon of this weekday, for rules that depend on the day.</summary>
    public void WaitFor(DayOfWeek day)
    {
        var now = ServerTime.Date;
        Ahead += now.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7 + 7).AddHours(12) - now;
    }

    /// <summary>Until the server knows it, he would still count as being there.</summary>
    public void Leave(string name)
    {
        this[name].Dispose();
        var gone = SpinWait.SpinUntil(() => Look(server => !People.Seen(server, Ids[name]).Here), TimeSpan.FromMinutes(1));
        if (!gone) throw new TimeoutException($"{name} is still there");
    }

    public void Come(string name)
    {
        sailors.Remove(name, out var before);
        before?.Dispose();
        (sailors[name] = new(services.Ports)).Login(name);
    }

    /// <summary>Changes all roles, or one, while the server is away.</summary>
    public void Edit(Action<JsonValue> change, string? only = null) => Restart(() =>
    {
        foreach (var (name, id) in Ids)
        {
            if (only is not null && only != name) continue;
            var file = FileOf($"players/{id}");
            var role = JsonText.Read(File.ReadAllBytes(file));
            change(role);
            Disk.Write(file, role.ToString());
        }
    });

    /// <summary>Their files are zeroed while the server is away. The states before them stay, where there are any.</summary>
    public void Damage(params string[] documents) => Restart(() =>
    {
        foreach (var name in documents) File.WriteAllBytes(FileOf(name), new byte[new FileInfo(FileOf(name)).Length]);
    });
    public string FileOf(string document) => Path.Combine(Data, document + ".json");

    void Restart(Action meanwhile)
    {
        foreach (var sailor in sailors.Values) sailor.Dispose();
        services.Dispose();
        meanwhile();
        services = Open();
        foreach (var name in sailors.Keys.ToArray()) Come(name);
    }

    public void Dispose()
    {
        ServerTime.Ahead = default;
        foreach (var sailor in sailors.Values) sailor.Dispose();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
