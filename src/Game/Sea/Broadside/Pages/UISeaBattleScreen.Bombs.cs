using static Velmora.Game.ShipAccuracyGrade;

namespace Velmora.Game;

// The bombs roll to the bright place; whoever touches in time hits. Where each one is, the track of the duel knows.
partial class UISeaBattleScreen
{
    const string down = "Battle/Down/";
    const float blinks = 0.4f;

    [Widget(down + "Bombs")] readonly Node way = null!;
    [Widget(down + "Bombs/Bomb")] readonly Node template = null!;
    [Widget(down + "RageBar/Fill")] readonly Node rage = null!;
    [Widget(down + "Background/Track/Efx")] readonly Node raging = null!;
    [Widget(down + "Notice/NoticeFire/Combo/Lbl_ComboNum")] readonly Label lblShots = null!;
    [Widget(down + "GrpGo/BtnGo")] readonly Button btnFire = null!;

    readonly Dictionary<BombTrack.Bomb, Node> bombs = [];
    readonly Dictionary<ShipAccuracyGrade, Node> words = [];
    SeaBattleGuide? guide;
    bool wasRaging;
    float length;

    void InitBombs()
    {
        template.Active = false;
        length = way.NeedBox().Size.X;
        foreach (var grade in Enum.GetValues<ShipAccuracyGrade>())
            if (Template.Find($"{down}Notice/Notice{grade}") is { } word) words[grade] = word;
        if (Ctrl is { } duel) duel.Duel.Track.Graded = OnGraded;
        // The finger that goes down fires; waiting for it to come up would cost a moment.
        btnFire.Node.Need<PointerListener>().Pressed.Set(_ => Fire());
        if (!Player.HasGuideSeaBattleFight() || !Player.HasGuideSeaBattleFightFullOpen())
            Load.One("ui/lead", "NormalUILead", under: Template).For(this, made =>
        {
            if (made is null) return;
            made.Active = false;
            guide = made.Need<SeaBattleGuide>();
        });
    }

    /// <summary>The player fires.</summary>
    public void Fire()
    {
        if (Ctrl is not { CurrentState: SeaBattleState.Fighting } duel) return;
        if (guide?.ShowingFirstBombGuide == true) guide.HideFirstBombGuide();
        if (duel.IsPaused) return;
        if (duel.Duel.Track.Tap() is null || !duel.LeftShip.IsRaging) return;
        ShowEffect("EFX_uiseabattlescreen_perfect_tips_prefab", raging, 0.5f);
        lblShots.Text = $"{duel.Duel.Track.RageShots}";
    }

    void OnGraded(BombTrack.Bomb bomb, ShipAccuracyGrade grade)
    {
        foreach (var (known, word) in words) if (known != grade) word.Active = false;
        ReActiveGoForTime(words.GetValueOrDefault(grade), 0.7f);
        if (!bombs.Remove(bomb, out var seen)) return;
        if (grade == Miss) seen.Add(new Blinking()); else seen.Destroy();
    }

    void ShowWord(string text)
    {
        if (words.GetValueOrDefault(Perfect) is not { } word) return;
        FillText(Template, down + "Special/Text", text);
        ReActiveGoForTime(Template.Find(down + "Special"), 1.2f);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FollowBombs();
    }

    void FollowBombs()
    {
        if (Ctrl is not { CurrentState: SeaBattleState.Fighting } duel) { guide?.Node.Active = false; return; }
        var (ship, track) = (duel.LeftShip, duel.Duel.Track);
        rage.LocalScale = new(1,
            Math.Clamp(ship.IsRaging ? ship.RageTime / duel.Config.rageTime : ship.Rage / (float)duel.Config.fullRage, 0.001f, 1), 1);
        if (ship.IsRaging != wasRaging) ShowRage(wasRaging = ship.IsRaging);
        foreach (var bomb in track.Bombs)
        {
            if (!bombs.TryGetValue(bomb, out var seen))
            {
                bombs[bomb] = seen = template.Copy(way);
                seen.Active = true;
            }
            seen.NeedBox().Place = seen.NeedBox().Place with { X = bomb.Place * length };
            if (!bomb.IsSpecial || seen.Find("Perfect") is not { Active: false } glow) continue;
            glow.Active = true;
            Looks.Put(seen.Find<Picture>("ImgBomb"), "ui/comm/skin", ship.SpecialBomb?.Icon ?? "");
        }
        if (guide is { ShowingFirstBombGuide: false } && !Player.HasGuideSeaBattleFight() && track.Bombs is [var oldest, ..]
            && track.IsPerfect(oldest)) guide.ShowFirstBombGuide(btnFire.Node.Position);
    }

    void ShowRage(bool on)
    {
        raging.Active = on;
        way.Active = !on;
        lblShots.Text = "0";
        Template.Find(down + "Notice/NoticeFire")?.Active = on;
        if (guide is null || Player.HasGuideSeaBattleFightFullOpen()) return;
        if (on) guide.ShowFirstFullOpenGuide(btnFire.Node.Position); else guide.HideFullOpenGuide();
    }

    /// <summary>A missed bomb goes out.</summary>
    sealed class Blinking : Component
    {
        float time;

        protected override void OnFrame()
        {
            time += Clock.Delta;
            Node.SetDrawn((int)(time * 20) % 2 == 0);
            if (time > blinks) Node.Destroy();
        }
    }
}
