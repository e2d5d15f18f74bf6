namespace Velmora.Engine;

/// <summary>
/// A script that failed. The stack trace begins with the calls of the scripts; where C# code failed below them, its own follow.
/// </summary>
public class ScriptException(string message, string calls = "", Exception? cause = null) : Exception(message, cause)
{
    public override string? StackTrace
    {
        get
        {
            var cause = InnerException is { } inner ? $"{inner.GetType().Name}: {inner.Message}\n{inner.StackTrace}" : "";
            return string.Join('\n', new[] { calls, cause, base.StackTrace }.Where(part => !string.IsNullOrEmpty(part)));
        }
    }
}

/// <summary>A value of another kind than its reader needs.</summary>
sealed class MismatchException(int index, string fault) : ScriptException("A value of the scripts " + fault)
{
    /// <summary>What is wrong, for whoever can say which value it is.</summary>
    public string Fault => fault;
    /// <summary>Its place on the stack.</summary>
    public int Index => index;
}
