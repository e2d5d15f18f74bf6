using System.Text;
using System.Text.RegularExpressions;

namespace Velmora.ContentBuilder;

/// <summary>
/// The script package: everything below scripts/, and the texts of texts/en.json,
/// en.ships.json and so on as a script that fills the table LuaTips.
/// </summary>
static partial class Scripts
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var scripts = content.Files("scripts", "*.lua");
        var texts = content.Files("texts", "en.*json");
        if (scripts.Count + texts.Count == 0) return [];
        foreach (var file in scripts)
            foreach (var (line, text) in content.Text(file).Split('\n').Index())
                if (Required().Match(text) is { Success: true } found && found.Groups[1].Value is var name && name != "texts/en"
                    && !content.Has($"scripts/{name}.lua"))
                    throw new FormatException($"{file}:{line + 1}: there is no script {name}");
        return [Job.Pack("luaasset", [.. scripts, .. texts],
        [
            .. scripts.Select(file => new Entry(file["scripts/".Length..], () => Checked(file, content.Text(file)))),
            .. texts.Count == 0 ? [] : new[] { new Entry("texts/en.lua", () => Table(content, texts)) },
        ])];
    }

    [GeneratedRegex("""^[^-]*\brequire\s*\(?\s*["']([^"']+)["']""")] private static partial Regex Required();

    /// <summary>Reads a script without running it, so that a slip is told with its line.</summary>
    static byte[] Checked(string file, string text)
    {
        using var lua = new Lua();
        try { lua.Run($"local _ = function(...) {text}\nend", file); }
        catch (ScriptException problem) { throw new FormatException(problem.Message.Split('\n')[0]); }
        return Encoding.UTF8.GetBytes(text);
    }

    static byte[] Table(Content content, IReadOnlyList<string> files)
    {
        var (script, known) = (new StringBuilder("LuaTips = {\n"), new HashSet<string>());
        foreach (var (file, key, text) in files.SelectMany(
            file => content.Json(file).Pairs.Select(pair => (file, pair.Key, pair.Value))))
        {
            if (text.Kind != JsonKind.Text) throw new FormatException($"{file}: {key} should be a text");
            if (!known.Add(key)) throw new FormatException($"{file}: {key} is written already");
            script.Append($"  [{Quote(key)}] = {Quote(text.Text())},\n");
        }
        return Encoding.UTF8.GetBytes(script.Append("}\n").ToString());
    }

    static string Quote(string text) => $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "")}\"";
}
