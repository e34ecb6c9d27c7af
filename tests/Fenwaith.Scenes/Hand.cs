namespace Fenwaith.Tests;

/// <summary>Plays a scene with mouse and keyboard, the way a player would.</summary>
internal sealed class Hand : Component
{
    private static GameHost Game => GameHost.Running!;

    public static void Point(Node at) => Game.MovePointer((at.Area.Corner(0) + at.Area.Corner(2)) / 2);
    public static void Wheel(float turns) => Game.Scroll(turns);
    public static void Type(string text) => Game.Type(text);

    public Wait Click(Node at) => Wait.For(Begin(Clicking(at)));

    /// <summary>Keys that are held together.</summary>
    public Wait Press(params Key[] keys) => Wait.For(Begin(Pressing(keys)));

    private static IEnumerator<Wait> Clicking(Node at)
    {
        Game.MovePointer(default); // what a hand has moved to is pressed at once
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
        if (keys.Contains(Key.Enter)) yield return Wait.Seconds(1.1f); // what is new takes no key at once
        foreach (var key in keys) Game.Press(key);
        yield return Wait.Frames(3);
        foreach (var key in keys) Game.Release(key);
        yield return Wait.Frames(2);
    }
}
