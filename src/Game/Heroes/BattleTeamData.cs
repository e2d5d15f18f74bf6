namespace Velmora.Game;

/// <summary>The line-ups of every mode, kept on this machine.</summary>
[Awaits("the line-ups")]
public partial class BattleTeamData
{
    public void Load() { }
    public void Save() { }
}
