namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class WorldExploreData
{
    public bool GetVisible(int point) => Info(point)?.visible > 0;

    public static int EventIDByName(string event_name) =>
        Array.Find(ExploreEvents, known => known.event_name == event_name)?.event_id ?? 0;

    public static int BattleSceneIDByEvent(int event_id) => GetEvent(event_id).args.FirstOrDefault();
}
