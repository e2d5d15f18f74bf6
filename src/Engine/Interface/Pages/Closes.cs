namespace Velmora.Engine;

/// <summary>A touch here closes the page around it, unless the page's code gives it something else to do: closes="true".</summary>
public sealed class Closes : Component;
