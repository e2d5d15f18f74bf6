using System.Collections.Concurrent;
using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using Velmora.Wire;

namespace Velmora.ContentBuilder;

/// <param name="Made">The files that were made anew.</param>
/// <param name="All">How many files there are.</param>
/// <param name="Problems">What is wrong in the content, each with file and line.</param>
public sealed record Result(IReadOnlyList<string> Made, int All, IReadOnlyList<string> Problems, string Version);

/// <summary>
/// Makes what has changed, then the mapping with its version. As long as anything is wrong, mapping and version stay as they are.
/// </summary>
public sealed class Builder(Content content, string built)
{
    /// <summary>The first three numbers of the version are the client's.</summary>
    const string Client = "1.3.1";
    const string State = ".content.json";
    /// <summary>Until everything is right, new packages wait there: players may still have to fetch the old ones.</summary>
    readonly string next = Path.Combine(built, ".next");

    public Result Build()
    {
        Directory.CreateDirectory(built);
        using var alone = WaitForOthers();
        PutInPlace();
        var before = ReadState(built);
        // To know what there is to make, one processor works the tables out for seconds. The first time the others begin with the places.
        var enough = before.Has("files") ? null : Places.Begin(content);
        List<string> problems = [];
        var jobs = Jobs(content, problems);
        enough?.Invoke();
        var after = new ConcurrentDictionary<string, JsonValue>();
        var made = new ConcurrentBag<string>();
        var wrong = new ConcurrentDictionary<string, string>();
        // The longest work first, and one at a time to each processor, so that none waits at the end.
        var order = jobs.OrderByDescending(job => before["files"][job.Target].Int("time", 1000));
        Parallel.ForEach(Partitioner.Create(order, EnumerablePartitionerOptions.NoBuffering),
            new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, job =>
        {
            var known = before["files"][job.Target];
            try
            {
                var key = Key(job);
                if (known.Text("key", "") == key && File.Exists(Path.Combine(built, job.Target))) { after[job.Target] = known; return; }
                after[job.Target] = Make(job, key, known, made);
            }
            catch (Exception failed)
            {
                var problem = failed is AggregateException { InnerExceptions: [var first, ..] } ? first : failed;
                wrong[job.Target] = Told(problem, $"{job.Target} (of {string.Join(", ", job.Inputs.Take(3))})");
                if (!known.IsNone) after[job.Target] = known;
            }
        });
        // Several packages may be made of the same wrong file, and in a file several lines may be wrong.
        problems = [.. problems.Concat(wrong.OrderBy(entry => entry.Key, StringComparer.Ordinal).Select(entry => entry.Value))
            .SelectMany(problem => problem.Split('\n')).Distinct()];

        if (problems.Count > 0)
        {
            foreach (var file in made) if (File.Exists(Path.Combine(next, file))) after.TryRemove(file, out _);
            // A slip may hide what else there is to make; that needn't be made again once it is mended.
            foreach (var (name, known) in before["files"].Pairs) after.TryAdd(name, known);
        }

        var version = before.Int("version", 0);
        var published = before.Text("published", "");
        var files = JsonValue.Map();
        foreach (var (name, entry) in after.OrderBy(entry => entry.Key, StringComparer.Ordinal)) files[name] = entry.Copy();
        if (problems.Count == 0)
        {
            var sums = string.Join('\n', files.Pairs.Select(file => $"{file.Key} {file.Value.Text("sum")}"));
            var all = Convert.ToHexStringLower(XxHash128.Hash(Encoding.UTF8.GetBytes(sums)));
            // Minutes since 2026, so that builds of two machines can be told apart; never less than one more than the last.
            if (published != all) version = Math.Max(version + 1, (int)(DateTime.UtcNow - new DateTime(2026, 1, 1)).TotalMinutes);
            WriteMapping(files, version);
            published = all;
        }
        Disk.Write(Path.Combine(problems.Count == 0 ? next : built, State),
            JsonText.Write(new JsonValue { ["version"] = version, ["published"] = published, ["files"] = files }, lines: true));
        PutInPlace();
        return new([.. made.Order(StringComparer.Ordinal)], jobs.Count, problems, $"{Client}.{version}");
    }

    // Two at once, say to publish for two systems, would take away what waits for the other.
    FileStream WaitForOthers()
    {
        while (true)
            try { return new(Path.Combine(built, ".building"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
            catch (IOException problem) when (Disk.IsHeld(problem)) { Thread.Sleep(50); }
    }

    /// <summary>Puts what waits in its place, if it is complete: its state is written last, and moved last. Else it goes.</summary>
    void PutInPlace()
    {
        if (File.Exists(Path.Combine(next, State)))
        {
            var (before, after) = (ReadState(built)["files"], ReadState(next)["files"]);
            foreach (var (file, _) in after.Pairs) Put(file);
            Put(Mapping.FileName);
            foreach (var (file, _) in before.Pairs)
                // Its folder may have gone before it.
                if (!after.Has(file) && Path.Combine(built, file) is var old && File.Exists(old)) Disk.Delete(old);
            Put(State);
        }
        if (Directory.Exists(next)) Disk.DeleteFolder(next);

        void Put(string file)
        {
            if (File.Exists(Path.Combine(next, file))) Disk.Move(Path.Combine(next, file), Path.Combine(built, file));
        }
    }

    /// <summary>Everything that the content gives, without making it.</summary>
    public static IReadOnlyList<Job> Jobs(Content content, List<string> problems)
    {
        var jobs = new Dictionary<string, Job>(StringComparer.OrdinalIgnoreCase);
        foreach (var maker in Registry.Of<MakerAttribute>())
            try
            {
                var code = Code.Of(((MakerAttribute)maker.Attribute).By);
                foreach (var job in ((Func<Content, IEnumerable<Job>>)maker.Method!)(content).Select(job => job with { Code = code }))
                    if (jobs.TryAdd(job.Target, job)) continue;
                    else if (job.Package is not null && jobs[job.Target].Package == job.Package)
                        jobs[job.Target] = jobs[job.Target].Join(job);
                    else problems.Add(
                        $"{job.Target} is made twice: of {jobs[job.Target].Inputs.FirstOrDefault()} and of {job.Inputs.FirstOrDefault()}");
            }
            catch (Exception problem) { problems.Add(Told(problem, maker.Type.Name)); }
        return [.. jobs.Values];
    }

    // Not only what the makers find wrong: whatever fails belongs to a file of the content.
    static string Told(Exception problem, string by) =>
        problem is FormatException or Tables.TableException or JsonException or IOException ? problem.Message : $"{by}: {problem.Message}";

    string Key(Job job) => Key(job.Code + job.Also + string.Join(',', job.Needs), job.Inputs);

    string Key(string also, IReadOnlyList<string> inputs)
    {
        var sum = new XxHash128();
        sum.Append(Encoding.UTF8.GetBytes(also));
        foreach (var input in inputs)
        {
            sum.Append(Encoding.UTF8.GetBytes(input));
            sum.Append(content.Bytes(input));
        }
        return Convert.ToHexStringLower(sum.GetCurrentHash());
    }

    JsonValue Make(Job job, string key, JsonValue known, ConcurrentBag<string> made)
    {
        var clock = System.Diagnostics.Stopwatch.StartNew();
        var path = Path.Combine(built, job.Target);
        var parts = JsonValue.Map();
        foreach (var entry in job.Entries) if (entry.Inputs is { } inputs) parts[entry.Path] = Key(job.Code + entry.Also, inputs);
        var bytes = job.Entries.Any(entry => entry.Inputs is not null) ? Remade(job, path, parts, known["parts"])
            : Shelf.Get($"{key}.{job.Target.Replace('/', '.')}", job.Make);
        var sum = Mapping.Checksum(bytes);
        if (known.Text("sum", "") != sum.ToString() || !File.Exists(path))
        {
            Disk.Write(File.Exists(path) ? Path.Combine(next, job.Target) : path, bytes);
            made.Add(job.Target);
        }
        return new JsonValue
        {
            ["key"] = key, ["sum"] = sum.ToString(), ["size"] = bytes.Length, ["time"] = (int)clock.ElapsedMilliseconds,
            ["package"] = job.Package, ["needs"] = JsonValue.ListOf(job.Needs.Select(name => (JsonValue)name)),
            ["assets"] = job.Package is null ? null
                : JsonValue.ListOf(job.Entries.Select(entry => entry.Name.ToLowerInvariant()).Distinct().Select(name => (JsonValue)name)),
            ["parts"] = parts.Count > 0 ? parts : null,
        };
    }

    static byte[] Remade(Job job, string path, JsonValue parts, JsonValue known)
    {
        using var old = File.Exists(path) ? ZipFile.OpenRead(path) : null;
        return job.Remake(entry =>
        {
            if (!parts.Has(entry.Path)) return null;
            var key = parts.Text(entry.Path);
            if (old is null || known.Text(entry.Path, "") != key) return Shelf.Get(key, entry.Make);
            lock (old)
            {
                if (old.GetEntry(entry.Path) is not { } kept) return null;
                var bytes = new byte[kept.Length];
                using var from = kept.Open();
                from.ReadExactly(bytes);
                return bytes;
            }
        });
    }

    void WriteMapping(JsonValue files, int version)
    {
        var mapping = new Mapping { Version = $"{Client}.{version}" };
        // The design tables are no package, but updates bring them like one.
        var listed = files.Pairs.Where(file => !file.Value["package"].IsNone || file.Key == Mapping.Tables)
            .ToDictionary(file => file.Value.Text("package", or: file.Key).ToLowerInvariant(), file => file.Value);
        foreach (var (name, file) in listed)
            mapping.Add(new(name)
            {
                Crc = uint.Parse(file.Text("sum")), Size = file.Long("size"), LocationFlag = 0,
                // Only what exists can be opened first.
                Dependency = [.. file["needs"].Select(need => need.Text()).Where(need => need != name && listed.ContainsKey(need))],
                Assets = [.. file["assets"].Select(asset => asset.Text())],
            });
        Disk.Write(Path.Combine(next, Mapping.FileName), mapping.Write());
    }

    static JsonValue ReadState(string folder)
    {
        var path = Path.Combine(folder, State);
        try { if (File.Exists(path)) return JsonText.Read(File.ReadAllBytes(path), path); }
        catch (JsonException problem) { Journal.Warn($"Everything is made anew: {problem.Message}"); }
        return JsonValue.Map();
    }
}
