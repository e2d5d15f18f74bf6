/*
 * Runs many fights at once and lists how often each hero wins, next to the result before. The two
 * sets of rounds are static and made when first needed, so their results are there when the page
 * opens again; the page itself remembers only which set it shows and which hero is chosen. Begin
 * starts a coroutine that fights and then refills the list. Choosing a hero lists his skills,
 * whose fields write straight into SkillChanges, and the next rounds show what that did.
 */
using System.Collections;
using System.Globalization;

namespace Velmora.Game;

/// <summary>Fights by the thousand, hero by hero, and what a changed skill does to them.</summary>
[Bench(20, "Whom it helps", "A thousand fights, or a changed skill against twenty teams")]
[Page(PAGE_ID_ROUNDS, "ui/workshop:UIRoundsPage", Enter.Fade, Leave.Fade, InWorkshop = true)]
public sealed class UIRoundsPage : UIBasePage
{
    static Rounds? thousand, twenty;

    [Widget("ImgBg/LblNews")] readonly Label lblNews = null!;
    [Widget("ImgSkills")] readonly Node whose = null!;
    [Widget("ImgSkills/LblHero")] readonly Label lblHero = null!;
    Cells<Standing> heroes = null!;
    Cells<BaseSkill> skills = null!;
    Rounds? shown;
    /// <summary>
    /// The number of the hero whose skills are listed; 0 means that none is chosen yet.
    /// </summary>
    int chosen;
    bool fighting;

    protected override void InitializePage()
    {
        base.InitializePage();
        heroes = Cells<Standing>("ImgBg/MaskHero", row => row.Hero, FillHero);
        skills = Cells<BaseSkill>("ImgSkills/MaskSkill", skill => skill.Id, FillSkill);
    }

    protected override void FillContent()
    {
        base.FillContent();
        SimulateRandomCfg.Instance.Load();
        if (SimulateRandomCfg.Instance.Lack is { } lack) lblNews.Text = lack;
        else
        {
            // Keeps what this page has shown, else takes the twenty teams of an earlier page, else
            // makes them. Making them fights nothing, so the table may be empty.
            shown ??= twenty ??= Rounds.AgainstTwenty();
            lblNews.Text = shown.Table.Length == 0 ? "Nobody has fought yet." : "As it was when they fought last.";
            FillHeroes();
        }
        Show();
    }

    [Click("ImgBg/BtnThousand")] void Thousand() => Begin(() => thousand ??= Rounds.Thousand());
    [Click("ImgBg/BtnTwenty")] void Twenty() => Begin(() => twenty ??= Rounds.AgainstTwenty());

    /// <summary>
    /// A press during a running round does nothing. The rounds are made before the flag is set, so
    /// a failure in making them doesn't lock the buttons.
    /// </summary>
    void Begin(Func<Rounds> make)
    {
        if (fighting) return;
        if (SimulateRandomCfg.Instance.Lack is { } lack) { lblNews.Text = lack; return; }
        (fighting, shown) = (true, make());
        Run(Fight(shown));
    }

    IEnumerator Fight(Rounds rounds)
    {
        lblNews.Text = $"{rounds.Count:N0} fights are on …";
        // The flag falls in the finally block, so an exception in filling the list doesn't leave
        // the buttons without effect.
        try
        {
            yield return rounds.Fight();
            lblNews.Text = rounds.Problem ?? $"{rounds.Count:N0} fights took {rounds.Took.TotalSeconds:0.0} s.";
            FillHeroes();
        }
        finally { fighting = false; }
    }

    void FillHeroes()
    {
        // The greatest change comes first, up or down: a loss of 0.2 stands above a gain of 0.1.
        // Heroes without an earlier result count as unchanged, and equal ones follow by share,
        // then by margin.
        var changed = shown!.Table.OrderByDescending(row => MathF.Abs(Change(row) ?? 0));
        var rows = changed.ThenByDescending(row => row.Share).ThenByDescending(row => row.Margin).ToArray();
        heroes.Show(rows);
        // Only the first filling chooses by itself; later the chosen hero stays, wherever his row
        // moves.
        if (chosen == 0 && rows is [var first, ..]) Choose(first.Hero);
    }

    /// <summary>
    /// The cast makes a missing hero null; without it FirstOrDefault would give an empty Standing
    /// that looks like a result.
    /// </summary>
    Standing? Before(Standing row) => shown!.Before.Where(old => old.Hero == row.Hero).Select(old => (Standing?)old).FirstOrDefault();
    /// <summary>
    /// A share of 0.55 after 0.40 gives 0.15. Without an earlier row it is null, which leaves the
    /// cell blank, while no change shows "=".
    /// </summary>
    float? Change(Standing row) => row.Share - Before(row)?.Share;

    void FillHero(Cell cell, Standing row)
    {
        var hero = DataTableMgr.Instance.GetRoleTable(row.Hero);
        if (cell["ImgHero"]?.Get<Picture>() is { } face) Looks.Put(face, Looks.Heroes, VirtualItem.Creator(row.Hero)?.IconName ?? "");
        cell.Text("LblName", hero?.Name);
        cell["Share"]?.Get<Slider>()?.Value = row.Share;
        cell.Text("Share/Amount", $"{row.Won} of {row.Fights}");
        cell.Text("LblBefore", Before(row) is { } old ? $"{old.Share:P0}" : "");
        cell.Text("LblChange", Change(row) switch
        {
            > 0 and var more => $"<color=Gain>+{more:P0}</color>",
            < 0 and var less => $"<color=Shortage>{less:P0}</color>",
            0 => "=",
            _ => "",
        });
        cell.Show("ImgChosen", cell.Chosen);
        cell.Tap(() => Choose(row.Hero));
    }

    void Choose(int hero)
    {
        chosen = hero;
        whose.Active = true;
        heroes.Select(hero);
        FillSkills();
    }

    void FillSkills()
    {
        if (chosen == 0) return;
        // Made only to read the hero's name and skills; it takes no part in the fights.
        var hero = PlayerActor.CreatePlayerActor(chosen, 1);
        lblHero.Text = hero.Name;
        skills.Show((hero.Skills ?? []).OfType<BaseSkill>());
    }

    void FillSkill(Cell cell, BaseSkill skill)
    {
        // Keeps the damage small enough to be stored: times 100 it stays below ten million, well
        // within an int.
        const int most = 100_000;
        var (hurt, wait) = SkillChanges.Of(skill.Id);
        cell.Text("LblName", SkillChanges.IsChanged(skill.Id) ? $"<color=Gain>{skill.SkillName}</color>" : skill.SkillName);
        // Text that is no number or lies outside the range is passed over, and the last good value
        // stays in force.
        Write("Hurt", $"{hurt:0.##}", text =>
        {
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var wanted) && wanted is >= 0 and < most)
                SkillChanges.Set(skill.Id, wanted, SkillChanges.Of(skill.Id).Wait);
        });
        // The other number is read anew, not taken from when the cell was filled, as its own field
        // may have changed it since.
        Write("Wait", $"{wait}", text =>
        {
            if (int.TryParse(text, CultureInfo.InvariantCulture, out var wanted) && wanted is >= 0 and < most)
                SkillChanges.Set(skill.Id, SkillChanges.Of(skill.Id).Hurt, wanted);
        });

        // Old listeners go before the text is set and the new one comes after. Otherwise filling a
        // cell could write its value into the skill it showed before.
        void Write(string name, string value, Action<string> changed)
        {
            if (cell[name]?.Get<Field>() is not { } field) return;
            field.Changed.Clear();
            field.Text = value;
            field.Changed.Add(changed);
        }
    }

    /// <summary>
    /// Takes back the changes to all skills, not just those of the chosen hero. The table keeps its
    /// results until the next round.
    /// </summary>
    [Click("ImgSkills/BtnBack")]
    void TakeBack()
    {
        SkillChanges.TakeBack();
        FillSkills();
    }
}
