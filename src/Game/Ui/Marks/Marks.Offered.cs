using System.Numerics;
using System.Reflection;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class RedPointMgr
{
    void PutInWorld(Node? thing, int id, long host, Vector3 place, float scale) => Put(thing, id, () => Lit(id, host), dot =>
    {
        dot.LocalPosition = place + GetRedPointPositon(id);
        dot.LocalScale = new(scale);
        dot.Add(new Board
        {
            Texture = face = face.IfAlive() ?? Sprites.Find("badge")?.ToTexture(64, 64), Size = new(0.3f), FacesViewer = true,
        });
    });

    public void AddRedPointByTwoHost(Node? parentGo, Node? rect, int type, int hostId, int hostId2) =>
        AddRedPoint(parentGo, rect, type, hostId, hostId2, 1);

    public void AddWorldRedPoint(Node? parentGo, int type, int hostId) => PutInWorld(parentGo, type, hostId, new(0.4f, 0.6f, -0.1f), 1);
    public void AddMainCityBuildingRedPoint(Node? parentGo, int type) => PutInWorld(parentGo, type, 0, default, 0.8f);
    public void ReSetRedPointStatus(int id) => Changed(id);
}
