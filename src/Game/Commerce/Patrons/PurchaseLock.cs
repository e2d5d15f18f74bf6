using System.Collections;

namespace Velmora.Game;

/// <summary>While something is being paid for, a page takes no further orders: until the answer comes, or for five seconds.</summary>
sealed class PurchaseLock(UIBasePage page, Node under)
{
    const float longest = 5;

    readonly List<Button> held = [];
    int turn;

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
        yield return Engine.Wait.RealSeconds(longest);
        // A later purchase has its own time.
        if (own == turn) Free();
    }

    public void Free()
    {
        foreach (var button in held) button.IfAlive()?.Enabled = true;
        held.Clear();
    }
}
