namespace Velmora.Tables;

/// <summary>Bytes or values that are no such row or table. The message says what was wanted.</summary>
public sealed class TableException(string message) : Exception(message);
