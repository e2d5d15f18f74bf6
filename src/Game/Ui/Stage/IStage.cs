namespace Velmora.Game;

/// <summary>Shows a scene of its own behind the page that it belongs to.</summary>
interface IStage;
