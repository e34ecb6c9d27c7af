namespace Fenwaith.Tests;

/// <summary>Operates a scene with simulated mouse and keyboard input.</summary>
internal sealed class Hand : Component
{
    private static GameHost Game => GameHost.Running!;

    public static void Point(Node at) => Game.MovePointer((at.Area.Corner(0) + at.Area.Corner(2)) / 2);
    public static void Wheel(float turns) => Game.Scroll(turns);
    public static void Type(string text) => Game.Type(text);

    public Wait Click(Node at) => Wait.For(Begin(Clicking(at)));

    /// <summary>Presses all given keys at the same time.</summary>
    public Wait Press(params Key[] keys) => Wait.For(Begin(Pressing(keys)));

    private static IEnumerator<Wait> Clicking(Node at)
    {
        Game.MovePointer(default); // clicks take effect immediately if the pointer has moved
        yield return Wait.Frames(1);
        Point(at);
        yield return Wait.Frames(1);
        Game.PressPointer();
        yield return Wait.Frames(3);
        Game.ReleasePointer();
        yield return Wait.Frames(2);
    }

    private static IEnumerator<Wait> Pressing(Key[] keys)
    {
        if (keys.Contains(Key.Enter)) yield return Wait.Seconds(1.1f); // new widgets ignore Enter for a moment
        foreach (var key in keys) Game.Press(key);
        yield return Wait.Frames(3);
        foreach (var key in keys) Game.Release(key);
        yield return Wait.Frames(2);
    }
}
