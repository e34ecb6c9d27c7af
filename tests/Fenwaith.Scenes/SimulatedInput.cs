namespace Fenwaith.Tests;

/// <summary>Operates a scene with simulated mouse and keyboard input.</summary>
internal sealed class SimulatedInput : Component
{
    private static GameHost Game => GameHost.Current!;

    public static void PointAt(Node node) => Game.MovePointer(node.Area.Centre);
    public static void TurnWheel(float notchCount) => Game.Scroll(notchCount);
    public static void TypeText(string text) => Game.Type(text);

    public Wait Click(Node node) => Wait.ForOperation(Begin(RunClick(node)));

    /// <summary>Presses all given keys at the same time.</summary>
    public Wait Press(params Key[] keys) => Wait.ForOperation(Begin(RunKeyPress(keys)));

    private static IEnumerator<Wait> RunClick(Node node)
    {
        Game.MovePointer(default); // clicks take effect immediately if the pointer has moved
        yield return Wait.ForFrames(1);
        PointAt(node);
        yield return Wait.ForFrames(1);
        Game.PressPointer();
        yield return Wait.ForFrames(3);
        Game.ReleasePointer();
        yield return Wait.ForFrames(2);
    }

    private static IEnumerator<Wait> RunKeyPress(Key[] keys)
    {
        if (keys.Contains(Key.Enter)) yield return Wait.ForSeconds(1.1f); // new widgets ignore Enter for a moment
        foreach (var key in keys) Game.Press(key);
        yield return Wait.ForFrames(3);
        foreach (var key in keys) Game.Release(key);
        yield return Wait.ForFrames(2);
    }
}
