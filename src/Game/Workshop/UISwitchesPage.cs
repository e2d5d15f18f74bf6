using System.Reflection;

namespace Velmora.Game;

/// <summary>What a component of the workshop can do: its values to change and its operations to call, while it runs.</summary>
[Page(PAGE_ID_SWITCHES, "ui/workshop:UISwitchesPage", Enter.Fade, Leave.Fade, InWorkshop = true)]
public sealed class UISwitchesPage : UIBasePage
{
    [Opened("component")] Component tool = null!;

    [Widget("LblTool")] readonly Label lblTool = null!;
    [Widget("ImgBg/FldNode")] readonly Field fldNode = null!;
    Cells<Switch> switches = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (!tool.IsAlive) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        switches = Cells<Switch>("ImgBg/MaskSwitch", entry => (entry.Of, entry.Member), Fill);
        fldNode.Entered.Add(Move);
        Each(0.5f, Look);
    }

    protected override void FillContent()
    {
        base.FillContent();
        ShowTool();
        Show();
    }

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened && tool.IsAlive && tool.GetType().GetCustomAttribute<BenchAttribute>() is { Covers: true }) tool.Enabled = false;
        return base.Close(parameter);
    }

    void ShowTool()
    {
        lblTool.Text = tool.GetType().Name;
        fldNode.Text = tool.Node.Path;
        switches.Show(Switch.All(tool));
    }

    /// <summary>Puts another tool of this kind on a node of the scenes.</summary>
    void Move(string path)
    {
        if (World.Scenes.FindActive(path) is not { } node) { Pages.MessagePopUp(KeywordsMgr.T("WORKSHOP_NO_NODE")); return; }
        var kind = tool.GetType();
        var there = node.Components.FirstOrDefault(other => other.GetType() == kind)
            ?? node.Add((Component)Activator.CreateInstance(kind)!);
        tool.Enabled = tool.Node == node;
        tool = there;
        tool.Enabled = true;
        ShowTool();
    }

    [Click("ImgBg/BtnNode")] void OnClickMove() => Move(fldNode.Text);

    void Fill(Cell cell, Switch entry)
    {
        cell.Text("LblName", entry.Name);
        cell.Show("BtnCall", entry.IsCall);
        cell.Show("Toggle", entry.Type == typeof(bool) && !entry.IsFixed);
        cell.Show("Field", !entry.IsCall && !entry.IsFixed && entry.Type != typeof(bool));
        cell.Show("LblValue", !entry.IsCall && entry.IsFixed);
        cell.Tap("BtnCall", () => Call(entry));
        if (entry.IsCall) return;
        cell.Text("LblValue", entry.Text);
        if (cell["Toggle"]?.Get<Toggle>() is { } toggle)
        {
            toggle.Changed.Clear();
            if (entry.Value is bool on) toggle.IsOn = on;
            SetToggleEventListener(toggle, value => entry.Value = value);
        }
        if (cell["Field"]?.Get<Field>() is not { } field) return;
        field.Changed.Clear();
        field.Text = entry.Text;
        field.Changed.Add(text => cell.Show("ImgWrong", !entry.Write(text)));
        cell.Show("ImgWrong", false);
    }

    void Call(Switch entry)
    {
        try { entry.Call(); }
        catch (TargetInvocationException problem)
        {
            Journal.Exception(problem.InnerException!, entry.Member.Name);
            Pages.MessagePopUp(problem.InnerException!.Message);
        }
    }

    void Look()
    {
        // Whoever writes is not disturbed.
        if (World.Interface.Pointer.Focus is not null) return;
        // A tool that has begun may have more to set.
        if (tool.IsAlive) switches.Show(Switch.All(tool)); else Close();
    }
}
