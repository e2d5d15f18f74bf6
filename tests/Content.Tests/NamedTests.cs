using System.Text.RegularExpressions;
using Velmora.Tables;
using static Velmora.Tables.SkillActionFrameEventType;
using static Velmora.Tests.Repository;

namespace Velmora.Tests;

/// <summary>Whatever code, scripts and pages call by name is there. A name in code may be the beginning of several.</summary>
public partial class NamedTests
{
    [Fact]
    public void TheContentIsSound() => None(Problems);

    [Fact]
    public void EveryTextIsWritten()
    {
        var texts = Own.Files("texts", "en.*json").SelectMany(file => JsonText.Read(Own.Bytes(file), file).Pairs)
            .Select(text => text.Key).ToHashSet();
        var groups = texts.Select(key => key.Split('_')[0]).ToHashSet();
        None(from name in Find(TextKey())
                     let key = name.Found.Groups["key"].Value
                     // So are the questions called that the stories are asked.
                     where !key.StartsWith("STORY_", StringComparison.Ordinal)
                     where (name.Found.Groups["call"].Success || groups.Contains(key.Split('_')[0])) && !texts.Contains(key)
                         && !texts.Any(text => text.StartsWith(key, StringComparison.Ordinal))
                     select $"{name.File}: {key}");
    }

    [Fact]
    public void EveryPictureIsDrawn()
    {
        var made = Jobs.Where(job => job.Package is not null).ToDictionary(job => job.Package!, job => job.Entries,
            StringComparer.OrdinalIgnoreCase);
        None(from name in Find(Sprite())
                     let package = name.Found.Groups["package"].Value
                     let sprite = Path.GetFileNameWithoutExtension(name.Found.Groups["name"].Value)
                     // Pages that are not written yet have no package either, and materials are the engine's own.
                     where made.ContainsKey(package) && !sprite.EndsWith("_Mat")
                         && !made[package].Any(entry => entry.Name.StartsWith(sprite, StringComparison.OrdinalIgnoreCase))
                     select $"{name.File}: {package}:{sprite}");
    }

    /// <summary>
    /// What took long to make is kept by what it was made of: without more, several forms of one ship or map would all become the first.
    /// </summary>
    [Fact]
    public void FormsOfOneThingAreKeptApart() =>
        None(from job in Jobs
             where job.Package is "ships" or "res/chaptermap"
             from same in job.Entries.Where(entry => entry.Inputs is not null)
                 .GroupBy(entry => string.Join(' ', entry.Inputs!) + entry.Also)
             where same.Count() > 1
             select $"{job.Target}: {string.Join(", ", same.Select(entry => entry.Path))}");

    /// <summary>Whoever lacks a movement glides along the quay as he stands.</summary>
    [Fact]
    public void PeopleInScenesCanWalk()
    {
        var model = Jobs.Single(job => job.Package == "monster/skin9001").Entries.Single(entry => entry.Name == "heroshow9001").Make();
        Assert.Contains("\"Run\"", System.Text.Encoding.Latin1.GetString(model));
    }

    [Fact]
    public void EverySoundIsMade()
    {
        var made = Jobs.SelectMany(job => job.Entries).Where(entry => entry.Path.EndsWith(".wav")).Select(entry => entry.Name)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        Assert.NotEmpty(made);
        None(from name in Find(Sound()) let sound = name.Found.Groups[1].Value where !made.Contains(sound) select $"{name.File}: {sound}");
    }

    /// <summary>Manual skills and ultimates, also those that neither strike nor heal. A blow is heard where it lands.</summary>
    [Fact]
    public void EverySkillThatSomebodyCallsForIsHeard() =>
        None(from skill in Repository.Tables.Rows<ActionEventTable>()
             where skill.id % 10 > 4
                 && !skill.ActionEventList.Any(step => (SkillActionFrameEventType)step.EventType is FE_PlaySound or FE_Attack)
             select $"{skill.id}");

    [Fact]
    public void EveryEffectIsMade()
    {
        var made = Jobs.Where(job => job.Package is "effect-ui" or "fight-effect").SelectMany(job => job.Entries)
            .Select(entry => entry.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        None(Find(Effect()).Select(name => (From: name.File, name.Found.Value))
            .Concat(Repository.Tables.Rows<EffectTable>().Select(row => (From: $"effect {row.id}", Value: row.Effect ?? "")))
            .Concat(Repository.Tables.Rows<BulletTable>().Select(row => (From: $"bullet {row.id}", Value: row.Effect ?? "")))
            .Where(name => name.Value.Length > 0 && !made.Contains(name.Value)).Select(name => $"{name.From}: {name.Value}"));
    }

    [GeneratedRegex("""(?<! name="|class )(?<=["\s])(EFX|FX|Fx)_\w+( \d\w+_prefab)?(?=["\s,])""")] private static partial Regex Effect();
    [GeneratedRegex("""(?<call>\b(T|Toast)\()?"(?<key>[A-Z][A-Z0-9]*_[A-Z0-9_]*)(?=")""")] private static partial Regex TextKey();
    [GeneratedRegex("""(?<="|, )(?<package>[a-z][a-z0-9_/-]*)(:|", ")(?<name>[\w./-]+)(?=[",])""")] private static partial Regex Sprite();
    [GeneratedRegex("(?<! name=)\"((?:Audio|Music|UI|Btn|Effect|GuideVoice)_[A-Za-z0-9_]+)(?<!_prefab)\"")]
    private static partial Regex Sound();
}
