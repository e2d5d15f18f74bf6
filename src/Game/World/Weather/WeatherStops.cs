/*
 * Takes the tour through one harbour view at different hours and in different weather. Each stop
 * passes its hour, chat line and weather to At, which goes to the home view, looks at the tavern
 * button, posts the line, poses the sky and waits.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour stays in the harbour for a day and a night.</summary>
static class WeatherStops
{
    /// <summary>
    /// Stops are numbered upwards from here: dawn is 4700, storm is 4706.
    /// </summary>
    const int place = 4700;

    /// <param name="said">What Crumb says in the chat.</param>
    static IEnumerator At(float hour, string said, string weather = Forecast.Fair)
    {
        yield return Hand.Home();
        yield return Hand.See("GrpBuilding/BtnTavern");
        ChatDataMgr.Take(JsonValue.List(2, 9004, 101, "Crumb", 0, 1, said));
        // First throws when no loaded scene has a TimeOfDay below its roots, so the harbour has to
        // be loaded by now.
        var day = World.Current.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.Below<TimeOfDay>()).First();
        day.Pose = (hour, weather);
        // Clouds take a while to come.
        yield return Wait.Seconds(7);
    }

    [Stop(place, "harbour-dawn")] internal static IEnumerator Dawn() => At(6.4f, "There is porridge.");
    [Stop(place + 1, "harbour-morning")] internal static IEnumerator Morning() => At(9, "There is still porridge.");
    [Stop(place + 2, "harbour-noon")] internal static IEnumerator Noon() => At(12.5f, "There is soup.");
    [Stop(place + 3, "harbour-rain")] internal static IEnumerator Rain() => At(15, "There is more soup now.", Forecast.Rain);
    [Stop(place + 4, "harbour-evening")] internal static IEnumerator Evening() => At(18.6f, "There is pie!");
    [Stop(place + 5, "harbour-night")] internal static IEnumerator Night() => At(22.5f, "Who ate the pie?");
    /// <summary>Storms grow out of a shower.</summary>
    [Stop(place + 6, "harbour-storm")]
    internal static IEnumerator Storm()
    {
        // Runs the whole routine, its wait of seven seconds included, before the second one turns
        // the shower into a storm.
        yield return At(16.2f, "Who left the window open?", Forecast.Rain);
        yield return At(16.5f, "Where is the window?", Forecast.Storm);
    }
}
