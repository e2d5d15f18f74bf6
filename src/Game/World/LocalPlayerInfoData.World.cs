/*
 * Holds the player's scene and island data; selecting an island also sets SceneMgr's current
 * scene.
 */
namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(20, Relogin.Renew)] public partial SceneData SceneMgr { get; }
    [Owned(21, Relogin.Renew)] public partial TheWorldOfAdventureData TheWorldOfAdventureData { get; }
}
