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
        return [Job.Pack("luaasset", [.. scripts, .. texts],
        [
            .. scripts.Select(file => new Entry(file["scripts/".Length..], () => Checked(file, content.Text(file)))),
            .. texts.Select(file => new Entry("texts/en.lua", () => Table(content, file))),
        ])];
    }

    /// <summary>Reads a script without running it, so that a slip is told with its line.</summary>
    static byte[] Checked(string file, string text)
    {
        using var lua = new Lua();
        try { lua.Run($"local _ = function(...) {text}\nend", file); }
        catch (ScriptException problem) { throw new FormatException(problem.Message.Split('\n')[0]); }
        return Encoding.UTF8.GetBytes(text);
    }

    static byte[] Table(Content content, string file)
    {
        var script = new StringBuilder("LuaTips = {\n");
        foreach (var (key, text) in JsonText.Read(content.Bytes(file), file).Pairs)
        {
            if (text.Kind != JsonKind.Text) throw new FormatException($"{file}: {key} should be a text");
            script.Append($"  [{Quote(key)}] = {Quote(text.Text())},\n");
        }
        return Encoding.UTF8.GetBytes(script.Append("}\n").ToString());
    }

    static string Quote(string text) => $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "")}\"";
}
