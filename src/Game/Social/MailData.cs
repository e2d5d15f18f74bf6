namespace Velmora.Game;

/// <summary>The mailbox.</summary>
public partial class MailData;
