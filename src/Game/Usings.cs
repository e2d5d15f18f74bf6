global using Velmora.Engine;
global using static Velmora.Game.GameEventIDs;
global using static Velmora.Game.Listening;
