namespace Velmora.Game;

/// <summary>The line-ups of every mode, kept on this machine.</summary>
[Awaits("the line-ups")]
public partial class BattleTeamData
{
    /// <summary>Five hero ids, 0 in empty places.</summary>
    public int[] GetTeamByType(int sceneType) => new int[5];
    public void Load() { }
    public void Save() { }
}
