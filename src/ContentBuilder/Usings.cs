global using Velmora.Art;
global using Velmora.Engine;
