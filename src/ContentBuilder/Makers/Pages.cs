using System.Text;
using System.Text.RegularExpressions;

namespace Velmora.ContentBuilder;

/// <summary>
/// Page templates: the files of pages/mail become the package ui/mail. The kit that they share is copied as it stands.
/// The page of somebody who talks is written once, for 9001, and made for everybody who says something.
/// </summary>
static partial class Pages
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        foreach (var file in content.Files("pages/kit", "*.xml"))
            yield return new("kit/" + Path.GetFileName(file), [file], () => content.Bytes(file));
        const string speaker = "9001", talk = $"pages/dialog/{speaker}talk/{speaker}talk.xml";
        if (content.Has(talk))
            foreach (var who in Shots.Speakers(content))
                yield return Job.Pack($"ui/dialog/{who}talk", [talk], [new($"{who}talk.xml",
                    () => Encoding.UTF8.GetBytes(content.Text(talk).Replace(speaker, who)))]) with { Needs = ["res/talk"], Also = who };
        var shared = content.Files("pages/kit", "*.xml").SelectMany(Shown).ToHashSet();
        foreach (var folder in content.Files("pages", "*.xml").Where(file => !file.StartsWith("pages/kit/") && file != talk)
            .GroupBy(Content.Folder))
            yield return Job.Pack("ui/" + folder.Key["pages/".Length..], [.. folder],
                folder.Select(file => new Entry(Path.GetFileName(file), () => content.Bytes(file)))) with
            {
                Needs = [.. folder.SelectMany(Shown).Union(shared).Order(StringComparer.Ordinal)],
            };

        IEnumerable<string> Shown(string file) => Named().Matches(content.Text(file)).Select(name => name.Value);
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
            folder.Select(file => new Entry(Path.GetFileName(file), () => content.Bytes(file)))));
}
