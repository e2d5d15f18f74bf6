namespace Velmora.Game;

/// <summary>Chapters, stages and their stars.</summary>
public partial class SceneData;
