/*
 * Lays a debug text over a running battle and drives its pause from the keyboard. Each frame
 * OnFrame looks for a battle, carries out a pause that is due, handles the keys and then draws.
 * Press changes the shared state, mIsShowInfo and mInfoIdx, and Draw reads it to show or hide the
 * text and to have Page choose between the battle and one fighter. Without a battle the panel is
 * destroyed and made anew when the next one comes.
 */
using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>Stops a fight, lets it go on step by step, and tells everything about it and each fighter, over the picture.</summary>
public sealed class BattleDebugOutput : Component
{
    const float left = 50, hintTop = 100, infoTop = 150, width = 1000, height = 216;

    public bool mIsShowInfo;
    /// <summary>0 for the battle, then one for each fighter.</summary>
    public int mInfoIdx;
    /// <summary>
    /// Lives for one step: numpad + sets it, and the next OnFrame pauses the battle and clears it.
    /// </summary>
    public bool mIsPausedAtNextFrame;

    ToolPanel? panel;
    Label? info;
    Node? back;

    /// <summary>
    /// Gives a host only once its battle has a FighterMgr, which is why the code below reads Battle
    /// and FighterMgr without checking again.
    /// </summary>
    static BattleSystemNew? Host => BattleSystemNew.Instance is { Battle.FighterMgr: not null } host ? host : null;

    protected override void OnFrame()
    {
        // Hide also resets the switches, so the next battle starts with its info hidden; mInfoIdx
        // is kept.
        if (Host is not { } host) { Hide(); return; }
        // This has to come before the keys are read. Otherwise a numpad + of this frame would be
        // undone at once and the battle would never get its step.
        if (mIsPausedAtNextFrame)
        {
            host.DoPause(true);
            mIsPausedAtNextFrame = false;
        }
        // Acts when a key is let go, so holding it down doesn't repeat the command.
        foreach (var key in World.Input.Events.OfType<InputEvent.Press>().Where(key => !key.Down)) Press(host, key.Key);
        Draw(host.Battle!);
    }

    void Press(BattleSystemNew host, Key key)
    {
        // The pause follows the display: opening the info stops the battle and closing it lets it
        // run, whatever numpad - has set before. The other keys count only while the info is
        // shown.
        if (key == Key.PadTimes) host.DoPause(mIsShowInfo = !mIsShowInfo);
        if (!mIsShowInfo) return;
        switch (key)
        {
            case Key.PadMinus: host.DoPause(!host.Battle!.IsPaused); break;
            case Key.PadPlus:
                host.DoPause(false);
                mIsPausedAtNextFrame = true;
                break;
            case Key.PageDown: mInfoIdx++; break;
            case Key.PageUp: mInfoIdx--; break;
        }
    }

    void Draw(LogicBattle battle)
    {
        // Make sets back and info together with panel, so neither is null after this line.
        panel ??= Make();
        // The hint line isn't switched here and stays visible as long as there is a battle.
        back!.Active = info!.Node.Active = mIsShowInfo;
        if (mIsShowInfo) info.Text = Page(battle).Replace("\t", "   ");
    }

    ToolPanel Make()
    {
        var made = new ToolPanel("BattleDebugOutput");
        made.Back(left - 10, hintTop, width + 20, 24);
        made.Line("numpad * : pause and show info;  numpad - : switch pause;  numpad + : next frame pause", left, hintTop, width, 24);
        // The back reaches 10 beyond the text on each side: it starts at 40, 140 and measures 1020
        // by 216, around a text at 50, 150 of 1000 by 196.
        back = made.Back(left - 10, infoTop - 10, width + 20, height);
        info = made.Line("", left, infoTop, width, height - 20);
        (info.Level, info.Wrap) = (Level.Top, true);
        return made;
    }

    void Hide()
    {
        panel?.Destroy();
        (panel, info, back) = (null, null, null);
        mIsShowInfo = mIsPausedAtNextFrame = false;
    }
    protected override void OnDestroyed() => Hide();

    /// <summary>Behind the last fighter the battle comes again.</summary>
    internal string Page(LogicBattle battle)
    {
        var all = battle.FighterMgr.AllFighters;
        // Page up on the battle page gives -1, which becomes 0 again, so paging backwards stops
        // there.
        mInfoIdx = Math.Max(mInfoIdx, 0);
        // With 3 fighters, 0 and 4 show the battle, 1 to 3 the fighters at 0 to 2, and 5 the first
        // one again. The index itself isn't wrapped, so it can land on another page when the
        // number of fighters changes.
        return mInfoIdx % (all.Count + 1) is > 0 and var place ? ShowFighterInfo(all[place - 1]) : ShowBattleInfo(battle);
    }

    static string F(float value) => value.ToString("f2", CultureInfo.InvariantCulture);
    static string F(Vector3 place) => $"({F(place.X)}, {F(place.Y)}, {F(place.Z)})";
    /// <summary>
    /// Each number brings its own comma, the last one too: 1 and 2.5 give [1.000, 2.500, ], and no
    /// numbers give [].
    /// </summary>
    public static string GetFloatArrayStr(IEnumerable<float> fArray) => $"[{string.Concat(fArray.Select(Long))}]";
    static string Long(float value) => value.ToString("0.000", CultureInfo.InvariantCulture) + ", ";

    public static string ShowBattleInfo(LogicBattle battle)
    {
        List<string> lines =
        [
            $"state:{battle.CurrentState}\tmode:{battle.GameMode}\tdungeon:{battle.DungeonId}"
                + $"\ttype:{battle.DungeonType}\tframe:{battle.FrameCount}",
        ];
        // Between fields there is no place or time to tell, and only the state line and the skill
        // locks remain.
        if (battle.CurrentBattleField is { } field)
        {
            var scene = battle.BattleScene;
            lines.AddRange(
            [
                "battle info:", $"\tidx:{scene.CurrentBattleIdx}", $"\tfield:{scene.CurrentBattleInfo?.fieldid}",
                string.Create(CultureInfo.InvariantCulture, $"\ttime:{scene.TotalBattleTime}"),
                $"\tstate:{field.CurrentState}", $"\tpos:{F(field.FloorCenter)}", $"\tforward:{F(field.Forward)}",
            ]);
        }
        var locks = battle.SkillLockMgr;
        float[][] all = [locks.LeftTeamLocks, locks.RightTeamLocks, locks.AllTeamLocks];
        lines.Add($"skill lock: {string.Concat(all.Select(GetFloatArrayStr))}");
        return string.Join('\n', lines);
    }

    public static string ShowFighterInfo(Fighter fighter)
    {
        List<string> lines =
        [
            $"id:{fighter.Id}\tname:{fighter.Name}\twave:{fighter.Wave}\tspawned:{fighter.IsSpawned}\tdisposed:{fighter.IsDisposed}"
                + $"\tteam:{fighter.TeamSide}\tlevel:{fighter.Level}\tstar:{fighter.Hero.Star}",
            $"\tattack:{F(fighter.Attack)}\tmattack:{F(fighter.MagicAttack)}\tdefense:{F(fighter.Defense)}"
                + $"\tmdefense:{F(fighter.MagicDefense)}\tcrit{F(fighter.Crit)}\tdodge{F(fighter.DodgeRate)}",
            $"\tlife:{fighter.Life}\tmana:{fighter.Mana}\trage:{fighter.Rage}\tstate:{fighter.CurrentStateId}",
        ];
        // State, skills and position are read only between spawning and disposal; otherwise the
        // three lines above are all.
        if (fighter is { IsSpawned: true, IsDisposed: false })
        {
            var skills = fighter.StateData.SkillStateData;
            var buffs = fighter.StateData.BuffMgr.BuffList.Where(buff => !buff.HasBeenStop)
                .Select(buff => $"{buff.BuffId}:{F(buff.LeftTime)}, ");
            lines.AddRange(
            [
                $"\tbuffs:[{string.Concat(buffs)}]",
                $"\tpos:{F(fighter.Position)}\tforward:{F(fighter.Forward)}",
                $"\tskillcd:{GetFloatArrayStr(skills.SkillCds)}",
                $"\tcommoncd:{Long(skills.CommonCd)}",
            ]);
            if (fighter.CurrentSkill is { } skill)
                lines.Add($"\tcurrent_skill:{skill.Id}\tskill_lv:{skill.Level}\tskill_frame:{skills.Frame}");
        }
        return string.Join('\n', lines);
    }
}
