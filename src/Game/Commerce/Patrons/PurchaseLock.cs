using System.Collections;

namespace Velmora.Game;

/// <summary>While something is being paid for, a page takes no further orders: until the answer comes, or for five seconds.</summary>
sealed class PurchaseLock
{
    const float longest = 5, patience = 0.5f;

    readonly UIBasePage page;
    readonly Node under;
    readonly List<Button> held = [];
    Asking.Wait? spinner;
    int turn;

    public PurchaseLock(UIBasePage page, Node under)
    {
        (this.page, this.under) = (page, under);
        // The bar at the top goes on to other pages.
        page.Ended += Free;
    }

    public void Hold()
    {
        foreach (var button in under.Below<Button>().Where(button => button.Enabled).ToArray())
        {
            button.Enabled = false;
            held.Add(button);
        }
        page.Run(Wait(++turn));
    }

    IEnumerator Wait(int own)
    {
        var end = World.Current.Clock.Real + longest;
        yield return Engine.Wait.RealSeconds(patience);
        // A later purchase has its own time.
        while (own == turn && World.Current.Clock.Real < end)
        {
            // Whoever is being asked for his money has nothing to wait for.
            if (UIManager.Instance.CurrentPage == page) spinner ??= page.Ask(Asking.Begin); else EndSpinner();
            yield return null;
        }
        if (own == turn) Free();
    }

    void EndSpinner()
    {
        spinner?.End(0);
        spinner = null;
    }

    public void Free()
    {
        turn++;
        EndSpinner();
        foreach (var button in held) button.IfAlive()?.Enabled = true;
        held.Clear();
    }
}
