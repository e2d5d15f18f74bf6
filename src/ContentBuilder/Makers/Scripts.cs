using System.Text;

namespace Velmora.ContentBuilder;

/// <summary>The script package: everything below scripts/, and the texts of texts/en.json as a script that fills the table LuaTips.</summary>
static class Scripts
{
    const string Texts = "texts/en.json";

    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var scripts = content.Files("scripts", "*.lua");
        string[] texts = content.Has(Texts) ? [Texts] : [];
        if (scripts.Count + texts.Length == 0) return [];
        return [Job.Pack("luaasset", [.. scripts, .. texts], () =>
        {
            Check(scripts.Select(file => (file, content.Text(file))));
            return [.. scripts.Select(file => new Entry(file["scripts/".Length..], content.Bytes(file))), .. texts.Select(file => new Entry("texts/en.lua", Table(content, file)))];
        })];
    }

    /// <summary>Reads every script without running it. All that cannot be read are named with their line.</summary>
    static void Check(IEnumerable<(string File, string Text)> scripts)
    {
        using var lua = new Lua();
        List<string> wrong = [];
        foreach (var (file, text) in scripts)
            try { lua.Run($"local _ = function(...) {text}\nend", file); }
            catch (ScriptException problem) { wrong.Add(problem.Message.Split('\n')[0]); }
        if (wrong.Count > 0) throw new FormatException(string.Join('\n', wrong));
    }

    static string Table(Content content, string file)
    {
        var script = new StringBuilder("LuaTips = {\n");
        foreach (var (key, text) in JsonText.Read(content.Bytes(file), file).Pairs)
        {
            if (text.Kind != JsonKind.Text) throw new FormatException($"{file}: {key} should be a text");
            script.Append($"  [{Quote(key)}] = {Quote(text.Text())},\n");
        }
        return script.Append("}\n").ToString();
    }

    static string Quote(string text) => $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "")}\"";
}
