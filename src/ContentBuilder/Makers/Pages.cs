using System.Text;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Velmora.ContentBuilder;

/// <summary>
/// Page templates: the files of pages/mail become the package ui/mail, and those of the kit that they share the package ui/kit.
/// The page of somebody who talks is written once, for 9001, and made for everybody who says something.
/// </summary>
static partial class Pages
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        const string speaker = "9001", talk = $"pages/dialog/{speaker}talk/{speaker}talk.xml";
        if (content.Has(talk))
            foreach (var who in Shots.Speakers(content))
                yield return Job.Pack($"ui/dialog/{who}talk", [talk], [new($"{who}talk.xml",
                    () => Encoding.UTF8.GetBytes(Template(content, talk).Replace(speaker, who)))]) with { Needs = ["res/talk"], Also = who };
        var shared = content.Files("pages/kit", "*.xml").SelectMany(Shown).ToHashSet();
        foreach (var folder in content.Files("pages", "*.xml").Where(file => file != talk).GroupBy(Content.Folder))
            yield return Job.Pack("ui/" + folder.Key["pages/".Length..], [.. folder],
                folder.Select(file => new Entry(Path.GetFileName(file), () => Bytes(content, file)))) with
            {
                Needs = [.. folder.SelectMany(Shown).Union(shared).Order(StringComparer.Ordinal)],
            };

        IEnumerable<string> Shown(string file) => Named().Matches(content.Text(file)).Select(name => name.Value);
    }

    static byte[] Bytes(Content content, string file) =>
        file.EndsWith(".xml") ? Encoding.UTF8.GetBytes(Template(content, file)) : content.Bytes(file);

    /// <summary>The text of a template. It is read first, so that a slip is told with its line and reaches no player.</summary>
    static string Template(Content content, string file)
    {
        var text = content.Text(file);
        // Whoever draws its looks reads the kit, and tells what is wrong there.
        if (file.StartsWith("pages/kit/")) return text;
        try { XDocument.Parse(text); }
        catch (XmlException problem) { throw new FormatException($"{file}:{problem.LineNumber}: {problem.Message}"); }
        return text;
    }

    /// <summary>Packages whose pictures a page shows: "symbols" in icon="symbols:gem".</summary>
    [GeneratedRegex(@"[a-z][a-z0-9_/]*(?=:\w)")] private static partial Regex Named();

    /// <summary>
    /// Whatever stands below packages/ becomes packages as it is: packages/config/common.bytes lies in the package config.
    /// </summary>
    [Maker]
    public static IEnumerable<Job> Others(Content content) =>
        content.Files("packages").GroupBy(Content.Folder).Where(folder => folder.Key != "packages").Select(folder =>
        Job.Pack(folder.Key["packages/".Length..].ToLowerInvariant(), [.. folder],
            folder.Select(file => new Entry(Path.GetFileName(file), () => Bytes(content, file)))));
}
