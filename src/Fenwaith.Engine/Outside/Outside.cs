namespace Fenwaith.Engine;

/// <summary>Services of others. Each has a stand-in from the start that is never ready and answers with failure.</summary>
public static class Outside
{
    internal static void Reset() { }
}
