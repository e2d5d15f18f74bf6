namespace Velmora.Game;

/// <summary>The life bar over a fighter. It comes with a change of his life and goes a while after it.</summary>
public sealed class FighterLifeBar : Component
{
    const float stays = 1, least = 0.1f, room = FighterFlyWord.Panels + FighterFlyWord.Bar;

    Node? scaleBar;
    Group group = null!;
    float shownLife = 1, timeFromLastChange;
    bool visible;

    public Fighter fighter { get; init; } = null!;

    protected override void OnCreated()
    {
        (scaleBar, group) = (Node.Find("ProgressBar_Life/Foreground_Full"), Node.Need<Group>());
        Node.Name = $"LifeBar_{fighter.Id}_{(fighter.TeamSide == 0 ? "L" : "R")}";
        Node.Find("Grid_LifePanel")?.Active = fighter.IsCaptain;
        Listen(this, EID_FIGHTER_LIFE_CHANGED, e => { if (e.Data == fighter) Show(); });
        Listen(this, EID_FIGHTER_DISPOSE, e => { if (e.Data == fighter) Node.Destroy(); });
        Listen(this, EID_BATTLE_NEW_SHOW_SSKILL, _ => LifeBarVis = false);
        (LifeBarVis, group.Alpha) = (false, 0);
    }

    /// <summary>Its node stays active, so that it hears of the next change.</summary>
    public bool LifeBarVis { get => visible; set { visible = value; if (!value) group.Alpha = 0; } }

    void Show() => (LifeBarVis, timeFromLastChange) = (true, 0);

    protected override void OnFrame()
    {
        if (!visible) return;
        var life = fighter.MaxLife > 0 ? BattleMath.Clamp01(fighter.Life / (float)fighter.MaxLife) : 0;
        if (shownLife != life)
        {
            shownLife += Math.Clamp(life - shownLife, -Clock.Delta, Clock.Delta);
            if (MathF.Abs(shownLife - life) < 0.00001f) shownLife = life;
        }
        else timeFromLastChange += Clock.RealDelta;
        scaleBar?.LocalScale = new(shownLife, 1, 1);
        var alpha = BattleMath.Clamp01(1 + stays - timeFromLastChange);
        if (alpha < least) { LifeBarVis = false; return; }
        group.Alpha = BattleFlyWord.PutOver(fighter, Node, room) && fighter.Ctrl is { IsVisible: true } ? alpha : 0;
    }
}
