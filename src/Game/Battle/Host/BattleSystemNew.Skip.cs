using System.Collections;

namespace Velmora.Game;

// The battle in which a new player learns to fight may be left by whoever knows how.
partial class BattleSystemNew
{
    const string guide = "FirstBattle_Guide01";
    const float before = 2;

    Load<Node>? skipLoad;
    Node? skipPage;

    void OfferSkip()
    {
        skipLoad = Load.One("ui/battle", "BattleSkipUIPage", under: UIManager.Instance.UIRoot);
        skipLoad.For(this, page =>
        {
            if (page is null) return;
            skipPage = page;
            page.NeedBox().Fill();
            page.Active = false;
            page.Find("bg")?.Get<Button>()?.Clicked.Add(() => { if (page.Active) Run(Skipped(page)); });
            Run(Offered(page));
        });
    }

    /// <summary>Only while there is something to skip.</summary>
    IEnumerator Offered(Node page)
    {
        while (!BattleShareData.IsFighting) yield return null;
        yield return Wait.RealSeconds(before);
        if (!page.IsAlive() || !BattleShareData.IsFighting || !BattleShareData.ForceSkipFirstBattle) yield break;
        page.Active = true;
        while (BattleShareData.IsFighting) yield return null;
        page.IfAlive()?.Active = false;
    }

    /// <summary>Once in a battle; its script ends it.</summary>
    IEnumerator Skipped(Node page)
    {
        page.Active = false;
        while (ResMgr.Instance is { IsLoading: true }) yield return null;
        if (Battle is not { } battle) yield break;
        BattleShareData.ForceSkipFirstBattle = false;
        try
        {
            // Later the battle itself has brought its script.
            if (battle.CurrentBattleField is not { CurrentState: > LogicBattleFieldStateType.Interlude })
                GameMgr.Instance.LuaMgr?.RunFile("battle/" + guide);
            GameMgr.Instance.LuaMgr?.Call(guide + ".DoBattleEnd");
        }
        catch (ScriptException problem) { Journal.Exception(problem, "The first battle cannot be skipped"); }
    }

    void EndSkip()
    {
        skipLoad?.Drop();
        skipPage.IfAlive()?.Destroy();
        (skipLoad, skipPage) = (null, null);
    }
}
