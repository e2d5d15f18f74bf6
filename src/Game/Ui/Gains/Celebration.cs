using System.Collections;

namespace Velmora.Game;

/// <summary>
/// What a press has brought is celebrated a moment after the answer: <c>Page.Celebrate(1, () => woken.Show(PageBody!))</c>. It waits until
/// whatever has come over the page meanwhile has been read, and the way back waits for it.
/// </summary>
partial class UIBasePage
{
    readonly List<Routine> celebrations = [];
    internal bool IsCelebrating => celebrations.Exists(one => !one.Ended);

    internal Routine Celebrate(float seconds, Action show)
    {
        var celebration = Run(Steps());
        celebrations.RemoveAll(one => one.Ended);
        celebrations.Add(celebration);
        return celebration;

        IEnumerator Steps()
        {
            yield return Wait.Seconds(seconds);
            yield return OnTop();
            show();
        }
    }
}
