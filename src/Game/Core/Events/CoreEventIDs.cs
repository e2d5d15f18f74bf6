/*
 * Repeats event ids as compile-time constants, so a listener added under either class's name hears
 * the same event: the dispatchers look up only the number.
 */
namespace Velmora.Game;

/// <summary>The events that belong to no feature, under the same numbers as in <see cref="GameEventIDs"/>.</summary>
public static class CoreEventIDs
{
    /// <summary>
    /// Each takes its value from its namesake, so renumber there; other assemblies keep the old
    /// number until they are rebuilt.
    /// </summary>
    public const int
        EID_DIALOG_EVENT = GameEventIDs.EID_DIALOG_EVENT, EID_PAGE_EVENT = GameEventIDs.EID_PAGE_EVENT,
        EID_MODLE_CLICK = GameEventIDs.EID_MODLE_CLICK,
        EID_COMMONRES_LOADED = GameEventIDs.EID_COMMONRES_LOADED, EID_LEVEL_LOADED = GameEventIDs.EID_LEVEL_LOADED,
        EID_BACKTOSCREEN = GameEventIDs.EID_BACKTOSCREEN,
        EID_PAGE_FILLCONTENT = GameEventIDs.EID_PAGE_FILLCONTENT, EID_UI_CLICKEVENT = GameEventIDs.EID_UI_CLICKEVENT,
        EID_TUTORIAL_BEGIN = GameEventIDs.EID_TUTORIAL_BEGIN,
        EID_TUTORIAL_END = GameEventIDs.EID_TUTORIAL_END, EID_TUTORIAL_STEP = GameEventIDs.EID_TUTORIAL_STEP,
        EID_CUSTOM = GameEventIDs.EID_CUSTOM;
}
