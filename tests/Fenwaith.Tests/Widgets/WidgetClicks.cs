namespace Fenwaith.Tests;

/// <summary>Lets a test click widgets by the name of their node.</summary>
internal static class WidgetClicks
{
    /// <summary>Clicks the centre of a live widget.</summary>
    public static void Tap(this GameHost game, string nodeName)
    {
        var node = Scenes.Find(nodeName) ?? throw new ArgumentException($"There is no live node \"{nodeName}\" to tap.");
        game.MovePointer(default); // move the pointer away first: a button that appears under a resting pointer ignores clicks
        game.Advance(1 / 60.0); // run a frame, because new widgets can't be found before their first layout
        game.MovePointer(node.Area.Centre);
        game.PressPointer();
        game.Advance(1 / 60.0);
        game.ReleasePointer();
        game.Advance(1 / 60.0);
    }
}
