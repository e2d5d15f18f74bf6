namespace Velmora.Game;

/// <summary>The mailbox.</summary>
[Awaits("the mailbox")]
public partial class MailData
{
    /// <summary>Setting it has the list fetched again.</summary>
    public bool HasNewMail { get; set; }
}
