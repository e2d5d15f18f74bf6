using System.Collections;

namespace Velmora.Game;

/// <summary>
/// A stop of the tour in which the game plays itself. It marks a static method that leads to something worth a picture:
/// <c>static IEnumerator Login()</c>. The picture is taken when its steps have ended.
/// </summary>
/// <param name="place">Its place among the stops.</param>
/// <param name="limit">Seconds in which it has to be reached.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class StopAttribute(int place, string name, double limit = 20) : RegisterAttribute
{
    public int Place => place;
    public string Name => name;
    public double Limit => limit;
}

/// <summary>
/// Goes from stop to stop, saves one numbered picture at each and says how long it took. After one that isn't reached, or that has
/// nothing to show to this captain, it goes on with the next that begins at home.
/// </summary>
/// <param name="places">Only these stops, after those that lead to the city.</param>
public sealed class Tour(string folder, Action<string> picture, (int First, int Last) places)
{
    const int city = 60;
    /// <summary>A busy machine may take so many times the limit of a stop.</summary>
    const int patience = 4;

    /// <summary>What went wrong first; null while all is well.</summary>
    public string? Failure { get; private set; }
    /// <summary>Every stop was reached and has its picture, or had nothing to show.</summary>
    public bool Finished { get; private set; }

    public IEnumerator Run()
    {
        DialogManager.Silent = true;
        Hand.IsLost = false;
        var clock = World.Current.Clock;
        var stops = Registry.Of<StopAttribute>().Select(entry => (entry.Method, ((StopAttribute)entry.Attribute).Place, entry.Attribute))
            .Where(stop => stop.Place <= city || stop.Place >= places.First && stop.Place <= places.Last)
            .OrderBy(stop => stop.Place).ToArray();
        if (!Array.Exists(stops, stop => stop.Place >= places.First))
        {
            Failure = $"There is no stop from {places.First} to {places.Last}";
            yield break;
        }
        var reached = false;
        for (var i = 0; i < stops.Length; i++)
        {
            var stop = (StopAttribute)stops[i].Attribute;
            var began = clock.Real;
            reached = false;
            var road = World.Current.Run(Walk((Func<IEnumerator>)stops[i].Method!));
            // On the way nobody looks: time runs faster there, and nothing is drawn.
            using (World.Current.Rush.Hold())
                yield return Wait.Until(() => { Hand.ComeBack(); return road.Ended || Hand.IsLost; }, stop.Limit * Haste.Speed * patience);
            // Others may rush too, while they load.
            while (World.Current.Rush.Held) yield return null;
            if (Hand.IsLost) { road.Stop(); Console.WriteLine($"{i + 1:00} {stop.Name} passed over"); continue; }
            for (var frame = 0; frame < 3; frame++) yield return null;
            if (!reached)
                Failure ??= road.Ended ? $"{stop.Name} failed; the journal says why"
                    : $"{stop.Name} was not reached within {stop.Limit * patience:0.#} s; last sought: {Hand.Sought}";
            picture(Path.Combine(folder, $"{i + 1:00}-{stop.Name}.png"));
            Console.WriteLine($"{i + 1:00} {stop.Name} {(reached ? $"{clock.Real - began:0.0} s" : "NOT REACHED")}");
            if (reached) continue;
            road.Stop();
            if (stop.Place <= city) yield break;
            Hand.IsLost = true;
        }
        Finished = Failure is null;

        // Whatever fails on the way, also far down, ends the road before its last step.
        IEnumerator Walk(Func<IEnumerator> steps)
        {
            yield return steps();
            reached = true;
        }
    }
}
