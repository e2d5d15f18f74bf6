using System.Numerics;

namespace Velmora.Game;

/// <summary>One role on the stage.</summary>
public sealed class Perfab
{
    public RoleData? DiaRoledata;
    public AvatarController? DiaAvatar;
    public Node DiaAvatarGo = null!;
    public Animator? Animator => DiaAvatarGo.IfAlive()?.Below<Animator>(inactive: true).FirstOrDefault();
}

/// <summary>
/// Leads people on and off the stage of a scene in space, one at each side. Whoever shows the words tells it by events when the next line
/// is due (530) and when all is over (529), and hears when somebody is in his place (528).
/// </summary>
public sealed class PlotDialogueMgr : Component
{
    enum DialogState { DialogState_None, DialogState_Load, DialogState_Play, DialogState_End }

    const int left = 0, right = 1;
    static readonly Vector3[] places = [new(-1.5f, -0.9f, 7.5f), new(1.5f, -0.9f, 7.5f)], angles = [new(0, 100, 0), new(0, -100, 0)];
    /// <summary>A side turns in with whoever stands on it.</summary>
    static readonly Vector3[] outside = [new(0, -20, 0), new(0, 20, 0)];

    /// <summary>Seconds in which he then comes to rest, and degrees by which he turns to the audience.</summary>
    const float ease = 0.2f, open = 35;

    /// <summary>Seconds in which a speaker comes to his place.</summary>
    public float m_fLastTime = 0.5f;

    readonly Dictionary<string, Perfab> m_RoleDic = [];
    readonly Perfab?[] m_CurPerFab = new Perfab?[2];
    readonly PlotDialogueItem?[] m_LastDialogueItem = new PlotDialogueItem?[2];
    readonly TweenRotation?[] sides = new TweenRotation?[2];
    DialogState m_State;
    int m_iMesCount;
    string heard = "";

    static PlotDialogueData Data => DataMgr.Instance.DialogueData;
    public bool IsReady => m_State == DialogState.DialogState_Play;
    public Perfab? Speaker(int side) => m_CurPerFab[side];

    // Figures that are at hand come at once.
    protected override void OnCreated()
    {
        Listen(this, EID_Battle_AvatarLoad, _ => onAvatarLoad());
        Listen(this, EID_PlotUILoaded, _ => Init());
        Listen(this, EID_NextDialogue, _ => OnNextDialogue());
        Listen(this, EID_CurSceneDialogueEnd, _ => OnDlalogueEnd());
    }

    public void onDialogStart(int scenario)
    {
        m_State = DialogState.DialogState_Load;
        Data.CurSequence = 1;
        LoadResource(scenario);
    }

    void LoadResource(int id)
    {
        var lines = Data.GetPlotDialogueItemsId(id);
        if (lines.Count == 0) { EventMgr.Raise(EID_CurSceneDialogueEnd, 0); return; }
        foreach (var (side, name) in new[] { "Left", "Right" }.Index())
        {
            if (Node.Find(name) is not { } holder) continue;
            sides[side] = holder.Need<TweenRotation>();
            sides[side]!.Enabled = false;
            sides[side]!.SetOnFinished(() => OnFinished(side));
        }
        var fresh = lines.Select(line => line.Config).Distinct().Where(name => !m_RoleDic.ContainsKey(name)).ToArray();
        foreach (var name in fresh) m_RoleDic[name] = new() { DiaAvatarGo = new("Avatar", Node) };
        foreach (var name in fresh) Dress(m_RoleDic[name], name);
    }

    /// <summary>Somebody whose figure is missing keeps nobody waiting.</summary>
    static void Dress(Perfab role, string name)
    {
        role.DiaRoledata = DataMgr.Instance.GetRoleData(name);
        var model = role.DiaRoledata.model_data[0].model;
        Load.Model(model[0], model[1], role.DiaAvatarGo).For(role.DiaAvatarGo, figure =>
        {
            if (figure is not null) role.DiaAvatar = AvatarController.Of(figure);
            EventMgr.Raise(EID_Battle_AvatarLoad, 0);
        });
    }

    void onAvatarLoad()
    {
        if (m_State != DialogState.DialogState_Load || ++m_iMesCount < m_RoleDic.Count) return;
        m_State = DialogState.DialogState_Play;
        foreach (var role in m_RoleDic.Values) if (!m_CurPerFab.Contains(role)) role.DiaAvatarGo.Active = false;
    }

    /// <summary>Brings on whoever speaks the present line.</summary>
    void Init()
    {
        if (Data.CurDialogueItem is not { } line || !m_RoleDic.TryGetValue(line.Config, out var role)) return;
        var side = line.DialogRoleLocation == 0 ? left : right;
        if (m_LastDialogueItem[side] is not null) m_CurPerFab[side]?.DiaAvatarGo.Active = false;
        (m_LastDialogueItem[side], m_CurPerFab[side]) = (line, role);
        // Nobody stands at both sides.
        if (m_CurPerFab[1 - side] == role) Forget(1 - side);
        if (sides[side] is not { } way) return;
        var avatar = role.DiaAvatarGo;
        avatar.SetParent(way.Node, keepWorld: false);
        (avatar.LocalPosition, avatar.LocalAngles, avatar.LocalScale) = (places[side], angles[side], new(side == left ? 1 : -1, 1, 1));
        QivHelper.SetLayer(avatar, Node.Layer);
        avatar.Active = true;
        if (line.Remove && m_CurPerFab[1 - side] is { } other)
        {
            other.DiaAvatarGo.Active = false;
            Forget(1 - side);
        }
        role.Animator?.Play("Run");
        Open(role, 0);
        Changeface(role, line);
        Turn(side, outside[side], default);
    }

    /// <summary>Whoever stands turns a little to the audience, or what he carries on his shoulder would hide his face.</summary>
    static void Open(Perfab? role, float share) => role?.DiaAvatar.IfAlive()?.Node.LocalAngles = new(0, open * share, 0);

    /// <summary>The numbers are those of the faces of people who talk; without one the face stays.</summary>
    static void Changeface(Perfab? role, PlotDialogueItem line)
    {
        if (line.IconName.Length > 0) role?.DiaAvatar?.SetFaceLook(line.IconName switch
        {
            "2" => AvatarFaceLook.FaceLook_Rage, "3" => AvatarFaceLook.FaceLook_Hurt, "4" => AvatarFaceLook.FaceLook_Victory,
            _ => AvatarFaceLook.FaceLook_FightIdle,
        });
    }

    void Forget(int side) => (m_CurPerFab[side], m_LastDialogueItem[side]) = (null, null);

    void Turn(int side, Vector3 from, Vector3 to)
    {
        if (sides[side] is not { } way) return;
        (way.from, way.to, way.duration, way.tweenFactor) = (from, to, m_fLastTime, 0);
        way.Node.LocalAngles = from;
        way.Enabled = true;
    }

    void OnNextDialogue()
    {
        if (Data.CurDialogueItem is not { } line) return;
        var side = line.DialogRoleLocation == 0 ? left : right;
        if (m_LastDialogueItem[side] is not { } last || last.Config != line.Config) { Init(); return; }
        m_LastDialogueItem[side] = line;
        Changeface(m_CurPerFab[side], line);
        Speak();
    }

    void OnFinished(int side)
    {
        var role = m_CurPerFab[side];
        role?.Animator?.Fade("Showidle", ease);
        if (m_State == DialogState.DialogState_Play) Tween.Run(this, ease, share => Open(role, share));
        if (m_State == DialogState.DialogState_Play) Speak();
    }

    void Speak()
    {
        if (Data.CurDialogueItem is { Dubbing: { Length: > 0 } voice })
        {
            // Whoever is in a hurry doesn't hear two at once.
            MusicMgr.Instance?.RemoveSound(heard);
            heard = voice.Split(':')[^1];
            UIDialogNew.PlaySound(voice);
        }
        EventMgr.Raise(EID_Dialogue_ActionEnd, 0);
    }

    /// <summary>Everybody turns and goes the way he came.</summary>
    public void Leave()
    {
        for (var side = left; side <= right; side++)
        {
            if (m_CurPerFab[side] is not { } role) continue;
            role.DiaAvatarGo.LocalAngles = angles[1 - side];
            role.Animator?.Fade("Run", 0.15f);
            Open(role, 0);
            Turn(side, default, outside[side]);
        }
        m_State = DialogState.DialogState_End;
    }

    void OnDlalogueEnd()
    {
        m_State = DialogState.DialogState_End;
        MusicMgr.Instance?.RemoveAllSound();
        foreach (var role in m_RoleDic.Values) role.DiaAvatarGo.Destroy();
        m_RoleDic.Clear();
        m_iMesCount = 0;
        Forget(left);
        Forget(right);
    }
}
