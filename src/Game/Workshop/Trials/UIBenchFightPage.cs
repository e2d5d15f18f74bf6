/*
 * Puts one recorded fight on a bench, where it can be stepped through, shown, changed and fought
 * again. A record comes from a file, from the kept fights or from a fresh random one, and Take
 * makes it the current fight after comparing its end with the one that was told. From then on the
 * buttons move that fight or alter a hero, and FillFight draws fighters, lines and fields anew.
 * The fight is static and so outlasts the page, while the chosen fighter belongs to the page. Work
 * that may fail runs in Careful, which turns exceptions into the line of news.
 */
using System.Globalization;

namespace Velmora.Game;

/// <summary>A reported fight: read from its record, gone through step by step, shown, changed and fought again.</summary>
[Bench(30, "A reported fight", "Load its record, go through it, change it, fight it again")]
[Page(PAGE_ID_BENCH_FIGHT, "ui/workshop:UIBenchFightPage", Enter.Fade, Leave.Fade, InWorkshop = true)]
public sealed class UIBenchFightPage : UIBasePage
{
    /// <summary>
    /// A second has 30 steps, and the form has the fields Skill0 to Skill3.
    /// </summary>
    const int second = 30, skills = 4;
    const string teams = "ImgTeams/", course = "ImgCourse/", change = teams + "GrpChange/";

    /// <summary>It stays on the bench while it is shown on the whole screen.</summary>
    static BenchFight? fight;

    [Widget(course + "LblNews")] readonly Label lblNews = null!;
    [Widget(course + "File")] readonly Field file = null!;
    Cells<LogicBattleFighterStartInfo> fighters = null!;
    Cells<(int Place, string Text)> lines = null!;
    LogicBattleFighterStartInfo? chosen;
    /// <summary>
    /// Counts the presses of BtnLast. The remainder picks the record, so with three kept fights the
    /// places go 0, 1, 2 and 0 again.
    /// </summary>
    int earlier;

    protected override void InitializePage()
    {
        base.InitializePage();
        fighters = Cells<LogicBattleFighterStartInfo>(teams + "MaskFighter", who => who, FillFighter);
        lines = Cells<(int Place, string Text)>(course + "MaskLine", line => line.Place,
            (cell, line) => cell.Node.Get<Label>()?.Text = line.Text);
        file.Text = Path.Combine(World.Platform.Folders.Saved, "fight.json");
    }

    protected override void FillContent()
    {
        base.FillContent();
        lblNews.Text = fight is null ? "Load the record of a fight, or take any." : Told();
        FillFight();
        Show();
    }

    void FillFight()
    {
        // The choice stays while its fighter belongs to the fight. A newly loaded fight brings its
        // own fighters, and then the first is taken, or nobody without a fight.
        if (chosen is null || fight?.Fighters.Contains(chosen) != true) chosen = fight?.Fighters.FirstOrDefault();
        fighters.Show(fight?.Fighters ?? [], chosen);
        lines.Show((fight?.Told ?? []).Select((text, place) => (place, text)));
        // Keeps the newest line in view; an empty list has nothing to scroll to.
        if (lines.Items is [.., var last]) lines.ScrollTo(last.Place);
        FillChange();
    }

    void FillFighter(Cell cell, LogicBattleFighterStartInfo who)
    {
        // There is a fight whenever a cell is filled, since the cells come from its Fighters.
        var (hero, now) = (who.Hero, fight!.Now(who));
        if (cell["ImgHero"]?.Get<Picture>() is { } face) Looks.Put(face, Looks.Heroes, hero.IconName);
        cell.Text("LblName", $"<color={(fight.IsLeft(who) ? "Friend" : "CoralLight")}>{hero.Name}</color>{(who.isCaptain ? " ★" : "")}");
        // A fighter who isn't in the battle at this step is shown with the full life of his hero.
        var (life, most) = now is null ? (hero.Life, hero.Life) : (now.Life, now.MaxLife);
        // 300 of 1200 fills a quarter of the bar. A greatest life of zero gives an empty bar
        // instead of a division by zero.
        cell["Life"]?.Get<Slider>()?.Value = most == 0 ? 0 : (float)life / most;
        cell.Text("Life/Amount", $"{life:N0}");
        cell.Show("ImgChosen", cell.Chosen);
        cell.Tap(() =>
        {
            chosen = who;
            fighters.Select(who);
            FillChange();
        });
    }

    // What he is, to be changed.
    Field? Value(string name) => Template.Find<Field>(change + name);

    void FillChange()
    {
        // The constant ends in a slash to carry the names of its children; the group itself is
        // found without it.
        Template.Find(change.TrimEnd('/'))?.Active = chosen is not null;
        if (chosen?.Hero is not { } hero) return;
        FillText(Template, change + "LblHero", hero.Name);
        Value("Level")?.Text = $"{hero.Level}";
        Value("Star")?.Text = $"{hero.Star}";
        Value("Quality")?.Text = $"{hero.Quality}";
        for (var seq = 0; seq < skills; seq++) Value($"Skill{seq}")?.Text = $"{hero.SkillInSeq[seq]?.Level ?? 0}";
    }

    /// <summary>
    /// The numbers are all read before the hero is touched, so one that is out of range throws
    /// while he is still as he was. The fight is then fought again with the new values.
    /// </summary>
    [Click(change + "BtnChange")]
    void Change() => Careful(() =>
    {
        if (chosen?.Hero is not { } hero) return;
        int[] levels = [.. Enumerable.Range(0, skills).Select(seq => Number($"Skill{seq}", 0, 200))];
        var star = Number("Star", 1, RoleGrowAttributeData.MostStars);
        BenchFight.Change(hero, Number("Level", 1, 200), star, Number("Quality", 1, 24), levels);
        Again();
    });

    /// <summary>
    /// Both limits are allowed. "25" for Quality, which ends at 24, throws, and Careful shows the
    /// message in the page.
    /// </summary>
    int Number(string name, int least, int most)
    {
        if (int.TryParse(Value(name)?.Text, CultureInfo.InvariantCulture, out var value) && value >= least && value <= most) return value;
        throw new FormatException($"{name} should be a number from {least} to {most}.");
    }

    // Where it comes from.
    [Click(course + "BtnLoad")]
    void Load() => Careful(() =>
    {
        var path = file.Text.Trim();
        if (!File.Exists(path)) { lblNews.Text = $"There is no file \"{path}\"."; return; }
        Take(CheckRecord.Read(JsonText.Read(File.ReadAllBytes(path), Path.GetFileName(path))));
    });

    /// <summary>The last fight of a player, and with each further press the one before.</summary>
    [Click(course + "BtnLast")]
    void Last()
    {
        var kept = KeptFights.All;
        if (kept.Length == 0) { lblNews.Text = "No player has fought here yet."; return; }
        file.Text = kept[earlier++ % kept.Length];
        Load();
    }

    /// <summary>
    /// Makes a record the current fight. It is fought to its end once, to compare the result with
    /// the one told, and then set back to step 0 for the reader.
    /// </summary>
    void Take(CheckRecord record)
    {
        // Built before the old one is disposed of: if the record can't be used, the former fight
        // stays on the bench.
        var next = new BenchFight(record);
        fight?.Dispose();
        fight = next;
        var end = fight.ToEnd();
        fight.GoTo(0);
        var same = end == fight.Expected;
        // Told puts the expected end in words: 300000 becomes "3 stars", 150000 "1 star", and zero
        // or less "Lost."
        List<string> news = [same ? $"{Told()} It ends as it was told." : $"It ends with {end} here, and {fight.Expected} was told."];
        if (record.IsForeign) news.Add($"It was fought by the rules of version {record.Version}; these are {LogicBattle.battle_version}.");
        if (!fight.SameTeams) news.Add("Its heroes are worth something else here.");
        lblNews.Text = string.Join(' ', news);
        FillFight();
    }

    /// <summary>
    /// Writes over the file named in the field, which is also the one that BtnLoad reads.
    /// </summary>
    [Click(course + "BtnKeep")]
    void Keep() => Careful(() =>
    {
        if (fight is null) return;
        Disk.Write(file.Text.Trim(), fight.Record.ToJson().ToString());
        lblNews.Text = "The record is in the file.";
    });

    [Click(course + "BtnDraw")]
    void Draw() => Careful(() =>
    {
        SimulateRandomCfg.Instance.Load();
        var (cfg, draw) = (SimulateRandomCfg.Instance, SimulateRandomProcess.Instance);
        // The simulator's own result goes along with the record, so Take compares two runs of the
        // same fight.
        var record = LogicBattleSimulator.SimulateBattle(draw.RandomTeam().Against(draw.RandomTeam(), cfg.SceneId, cfg.DungeonId), 0);
        Take(new(record, "", null, record.ResultCode, default));
    });

    // Its course.
    string Told() => fight!.Expected is > 0 and var end ? $"Won with {end / 100000} {(end < 200000 ? "star" : "stars")}." : "Lost.";

    /// <summary>
    /// A step below zero becomes the first, as when going back 30 from step 12. The news gives step
    /// 45 as second 1.5.
    /// </summary>
    void GoTo(int frame)
    {
        if (fight is null) return;
        fight.GoTo(Math.Max(frame, 0));
        lblNews.Text = fight.IsOver ? $"It is over. {Told()}" : $"Step {fight.Frame}, second {(float)fight.Frame / second:0.0}";
        FillFight();
    }

    [Click(course + "BtnStart")] void First() => GoTo(0);
    [Click(course + "BtnBack")] void Back() => GoTo((fight?.Frame ?? 0) - second);
    [Click(course + "BtnStep")] void Step() => GoTo((fight?.Frame ?? 0) + 1);
    [Click(course + "BtnOn")] void On() => GoTo((fight?.Frame ?? 0) + second);
    /// <summary>
    /// Asks for a step beyond the end and leaves it to the fight to stop there.
    /// </summary>
    [Click(course + "BtnEnd")] void End() => GoTo(int.MaxValue);
    // It belongs to no stage to which its end could be told.
    [Click(course + "BtnShow")]
    void ShowIt() { if (fight is not null) GameMgr.Instance.Run(UIGMPage.Watch(() => BattleShareData.ReplayBattle(fight.Record))); }

    [Click(course + "BtnAgain")]
    void Again() => Careful(() =>
    {
        if (fight is null) return;
        // Told reads the expected end from the fight, so the old one has to be put in words before
        // it is fought again.
        var before = Told();
        fight.FightAgain();
        lblNews.Text = $"{Told()} Before: {before}";
        FillFight();
    });

    /// <summary>What fails is told in a line.</summary>
    void Careful(Action act)
    {
        // Change calls Again within its own Careful; what fails in the second fight is caught by
        // the inner one.
        try { act(); }
        catch (Exception problem)
        {
            Journal.Warn($"{this}: {problem.Message}");
            lblNews.Text = problem.Message;
        }
    }
}
