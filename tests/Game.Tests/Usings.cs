// The game has a Platform of its own, for paths; tests mean what the world stands on.
global using Platform = Velmora.Engine.Platform;
global using Velmora.Tables;
