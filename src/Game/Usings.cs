global using Velmora.Engine;
global using Velmora.Tables;
global using static Velmora.Game.ERedPointIDs;
global using static Velmora.Game.GameEventIDs;
global using static Velmora.Game.Listening;
global using static Velmora.Game.UIPageIDs;
