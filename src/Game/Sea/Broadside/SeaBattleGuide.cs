using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows a captain once where to touch, and when. The duel waits for the first shot.</summary>
public sealed class SeaBattleGuide : Component
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    int times;

    public bool ShowingFirstBombGuide { get; private set; }

    public void ShowFirstBombGuide(Vector3 fingerPos)
    {
        ShowingFirstBombGuide = true;
        SeaBattleCtrl.Instance?.IsTaught = true;
        Node.Find<Label>("GrpOutSideLeft/ImgBoard/LblContent")?.Text = KeywordsMgr.T("SEA_BATTLE_GUIDE");
        Point(fingerPos, says: true);
    }

    public void HideFirstBombGuide()
    {
        ShowingFirstBombGuide = Node.Active = false;
        Player.SetSeaBattleFinishGuideForFirstBomb();
        SeaBattleCtrl.Instance?.IsTaught = false;
    }

    /// <summary>The guns fire as fast as they can. It is shown twice.</summary>
    public void ShowFirstFullOpenGuide(Vector3 fingerPos)
    {
        times++;
        Point(fingerPos, says: false);
    }

    public void HideFullOpenGuide()
    {
        Learnt();
        Node.Active = false;
    }
    void Learnt() { if (times > 1) Player.SetSeaBattleFinishGuideForFullOpen(); }
    // A duel may end while the guns rage.
    protected override void OnDestroyed() { if (GameMgr.Instance.IsAlive()) Learnt(); }

    void Point(Vector3 at, bool says)
    {
        Node.Find("ImgBlackBg")?.Active = false;
        Node.Find("GrpOutSideLeft")?.Active = says;
        Node.Active = true;
        foreach (var part in (string[])["GrpFinger", "AnimeLightCircle"]) Node.Find("LightNumber/" + part)?.Position = at;
        // Nobody touches the hand instead of what it points to.
        Node.Need<Group>().Blocks = false;
    }
}
