namespace Velmora.Game;

/// <summary>Shows some objects and hides them a while later.</summary>
[Awaits("objects that hide by themselves")]
public sealed partial class AutoHideObjects : Component;
