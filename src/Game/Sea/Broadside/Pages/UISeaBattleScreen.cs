namespace Velmora.Game;

/// <summary>Over the cannon duel: both crews, the time, the bombs, and what is announced.</summary>
[Page(PAGE_ID_SEA_BATTLE, "ui/seabattle:UISeaBattleScreen")]
public sealed partial class UISeaBattleScreen : UIBaseScreen
{
    const string hurt = "EFX_uiseabattlescreen_behurt_prefab", dead = "EFX_uiseabattlescreen_dead_prefab";
    const int places = 5;

    [Widget("Battle")] readonly Node battle = null!;
    [Widget("Battle/Up/Time")] readonly Label lblTime = null!;
    [Widget("Battle/Left/Item{i}", Count = places)] readonly Node[] leftCells = [];
    [Widget("Battle/Right/Item{i}", Count = places)] readonly Node[] rightCells = [];

    static SeaBattleCtrl? Ctrl => SeaBattleCtrl.Instance;
    readonly Dictionary<Node, int> shown = [];

    protected override void InitializePage()
    {
        base.InitializePage();
        FillCrew(leftCells, Ctrl?.LeftShip);
        FillCrew(rightCells, Ctrl?.RightShip);
        battle.Active = false;
        InitBombs();
        InitDialog();
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }

    void FillCrew(Node[] cells, SeaBattleShipCtrl? ship)
    {
        for (var i = 0; i < cells.Length; i++)
        {
            var fighter = ship?.GetFighter(i);
            cells[i].Active = fighter is not null;
            if (fighter is null) continue;
            Looks.Put(cells[i].Find<Picture>("ImgFellow"), Looks.Heroes, fighter.Hero.IconName);
            Looks.Frame(cells[i].Find<Picture>("ImgFrame"), fighter.Hero);
            shown[cells[i]] = fighter.Life;
        }
    }

    /// <summary>Somebody may have been hurt.</summary>
    public void UpdateFellows()
    {
        FillLives(leftCells, Ctrl?.LeftShip);
        FillLives(rightCells, Ctrl?.RightShip);
    }

    void FillLives(Node[] cells, SeaBattleShipCtrl? ship)
    {
        for (var i = 0; i < Math.Min(cells.Length, ship?.FighterCount ?? 0); i++)
            UpdateFellowBlood(cells[i], ship!.Fighters[i].Life, ship.Fighters[i].MaxLife);
    }

    void UpdateFellowBlood(Node cell, int life, int maxLife)
    {
        if (shown.GetValueOrDefault(cell) == life) return;
        var falls = life < shown.GetValueOrDefault(cell);
        shown[cell] = life;
        cell.Find("Blood/Fill/ImgSSkillBar")?.LocalScale = new(maxLife > 0 ? life / (float)maxLife : 0, 1, 1);
        if (cell.Find<Picture>("ImgFellow") is { } face) face.Grey = life < 1;
        if (!falls) return;
        cell.Need<Shaking>().Begin();
        ShowEffect(hurt, cell, 1);
        if (life < 1) ShowEffect(dead, cell, 1);
    }

    public void UpdateTime(float time)
    {
        var seconds = (int)MathF.Round(time);
        lblTime.Text = $"{seconds / 60}:{seconds % 60:D2}";
    }

    void Announce(string banner, float seconds) => ReActiveGoForTime(Template.Find(banner), seconds);
    public void EncounterEnemy() => Announce("AnimEncounter", 1);

    public void ShowBattleStart()
    {
        if (Ctrl is not { } duel) return;
        foreach (var (side, ship, captain) in new[] { ("GrpYou", duel.LeftShip, SeaBattleManager.Instance.MyTeamCaptainId),
            ("GrEnemy", duel.RightShip, SeaBattleManager.Instance.EnemyFace) })
        {
            var place = Template.Find("AnimBattleStart/GrpAnim/" + side);
            place?.Find<Picture>("ImgCaptain")?.Sprite = UIUtility.LoadRoleHalfBody(captain != 0 ? captain : ship.CaptainId);
            FillText(place, "Power/FightValue", ship.CalculateFightForce());
            FillText(place, "PlayerName", ship.TeamName);
        }
        Announce("AnimBattleStart", 1.5f);
    }

    public void ShowFighting()
    {
        UpdateTime(Ctrl?.LeftSeaBattleTime ?? 0);
        FollowBombs();
        battle.Active = true;
    }
    public void ShowCombatStart()
    {
        battle.Active = false;
        Template.Find("AnimStartCombat")?.Active = true;
    }
    /// <summary>Until the page of the result says so itself.</summary>
    public void ShowEnd(bool won, float seconds)
    {
        battle.Active = false;
        Announce(won ? "AnimVictory" : "AnimFailed", seconds);
    }

    /// <summary>A ship fires what only she has.</summary>
    public void ShowSpecial(int side, ShipSpecialBombTable bomb)
    {
        if (side == 0) ShowWord(KeywordsMgr.T("SEA_SPECIAL_BOMB")
            .Fill(bomb.Name is [var first, .. var rest] ? char.ToUpperInvariant(first) + rest : ""));
    }

    [Click("Battle/Up/BtnPause")]
    void OnClickPause()
    {
        // Once it is decided there is nothing to leave any more.
        if (Ctrl is { CurrentState: SeaBattleState.Fighting } duel
            && Pages.OpenPageWithRet(PAGE_ID_BATTLE_PAUSE) is not null) duel.IsPaused = true;
    }
    internal override bool HasWayBack => true;
    protected internal override void GoBack() => OnClickPause();
}

/// <summary>Shakes its node for a moment, and leaves it where it was.</summary>
sealed class Shaking : Component
{
    const float cycle = 0.1f, seconds = 0.2f, way = 5;
    float time = seconds;
    System.Numerics.Vector2 home;

    public void Begin()
    {
        if (time >= seconds) home = Node.NeedBox().Place;
        (time, Enabled) = (0, true);
    }

    protected override void OnFrame()
    {
        if (time >= seconds) return;
        time += Clock.Delta;
        Node.NeedBox().Place = time >= seconds ? home : home + new System.Numerics.Vector2(0, way * MathF.Sin(MathF.Tau * time / cycle));
    }
}
