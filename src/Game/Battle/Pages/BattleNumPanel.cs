/*
 * Follows the own side's row of hits and shows it as a climbing number, a bonus and a closing
 * total. OnLate reads the current figures from the battle, lets the counter fly in or out when the
 * row begins or ends, and moves the shown number towards the real one. The damage noted at each
 * step of the count becomes the total that ShowTotal tells when the row is over. Screen events
 * switch the fire behind the number or fade the whole panel, while the counting goes on.
 */
namespace Velmora.Game;

/// <summary>Counts the crew's hits in a row, one by one, and tells in the end what they came to.</summary>
public sealed class BattleNumPanel : Component
{
    const float min_change_num_interval = 0.1f;
    /// <summary>A single hit isn't a row.</summary>
    const int fewest = 2;

    Node fight = null!, grpAllHurt = null!;
    Group all = null!;
    Label comboNum = null!, hurtAdd = null!, hurtTotal = null!;
    bool isShowFight, isScreenShown = true;
    /// <summary>
    /// What the labels say now, and the damage noted at the last step of the count; a total of zero
    /// means there is nothing to tell.
    /// </summary>
    int shownHits, shownBonus, total;
    float sinceLast;

    protected override void OnCreated()
    {
        Node.NeedBox().Fill();
        all = Node.Need<Group>();
        (fight, grpAllHurt) = (Node.Find("Fight")!, Node.Find("GrpAllHurt")!);
        (comboNum, hurtAdd, hurtTotal) = (fight.Find<Label>("Combo/Lbl_ComboNum")!, fight.Find<Label>("Hurt/Lbl_HurtNum")!,
            grpAllHurt.Find<Label>("ImgHurt/LblHurt")!);
        fight.Active = grpAllHurt.Active = false;
        Listen(this, EID_BATTLE_NEW_SHOW_BATTLE_UI, _ => ShowFire(isScreenShown = true));
        Listen(this, EID_BATTLE_NEW_HIDE_BATTLE_UI, _ => ShowFire(isScreenShown = false));
        Listen(this, EID_BATTLE_NEW_SHOW_BATTLE_SCREEN, _ => all.Alpha = 1);
        Listen(this, EID_BATTLE_NEW_HIDE_BATTLE_SCREEN, _ => all.Alpha = 0);
    }

    /// <summary>Lets it lie over the battle screen.</summary>
    public void InitCanvas()
    {
        var surface = Node.Need<Surface>();
        (surface.Override, surface.SortOrder) = (true, 4);
    }

    protected override void OnLate()
    {
        if (BattleSystemNew.Instance?.Battle is not { ComboMgr: { } combos } battle) return;
        var (links, hits, add, damage) = combos.Seen(battle.OwnSide);
        if ((links > 0 && hits >= fewest) is var comes && comes != isShowFight) Fly(comes);
        sinceLast += Clock.Delta;
        if (!isShowFight) return;
        Count(hits, damage);
        // An add of 0.25 gives 125%. Fractions are cut off, so label and animation stir only when
        // a whole percent changes.
        if ((int)MathF.Floor(add * 100) + 100 is var bonus && bonus != shownBonus)
        {
            hurtAdd.Text = $"{shownBonus = bonus}%";
            hurtAdd.Node.Parent!.Get<Animator>()?.Trigger("Hurt");
        }
    }

    void Fly(bool comes)
    {
        isShowFight = comes;
        // Each row is counted from its first hit.
        if (comes) (fight.Active, shownHits) = (true, 0);
        fight.Get<Animator>()?.Trigger(comes ? "FlyIN" : "FlyOut");
        if (!comes) ShowTotal();
        ShowFire(isScreenShown);
    }

    /// <summary>However many hits fall together, the number rises by one.</summary>
    void Count(int hits, float damage)
    {
        // At least 0.1 seconds lie between two steps: five hits at once are counted 1, 2, 3, 4, 5
        // over about half a second. If the real number falls below the shown one, the label
        // follows at once and without animation.
        if (shownHits < hits && sinceLast >= min_change_num_interval)
        {
            comboNum.Text = $"{++shownHits}";
            (total, sinceLast) = (QivHelper.Round(damage), 0);
            comboNum.Node.Get<Animator>()?.Trigger("combo");
        }
        else if (shownHits > hits) comboNum.Text = $"{shownHits = hits}";
    }

    void ShowTotal()
    {
        if (total == 0) return;
        hurtTotal.Text = $"{total}";
        total = 0;
        // Switched off first, so that it is activated anew even if the last total still stands
        // there.
        grpAllHurt.Active = false;
        grpAllHurt.Active = true;
    }

    void ShowFire(bool screen) => fight.Find("Combo/ImgComboBGRight")?.Active = isShowFight && screen;
}
