namespace Fenwaith.Engine;

/// <summary>
/// Queues the player's input, because the window is polled several times per frame. In one frame, each key and button can only go down once
/// and then up, and the pointer can only be in one place. A second click is delayed until the next frame, and so is everything after it.
/// </summary>
internal sealed class InputQueue
{
    /// <summary>
    /// If more events than this are waiting, all of them are passed on at once. Otherwise, when the player clicks faster than frames are
    /// drawn, clicks would take effect seconds later.
    /// </summary>
    private const int MaxWaiting = 8;

    private readonly List<InputEvent> _events = [];
    private readonly HashSet<(Kind, int)> _changed = [];
    private bool _hasClicked;
    private string _typed = "";
    private float _wheelNotches;

    private enum Kind { Key, Button, Move }

    private readonly record struct InputEvent(Kind Kind, int Code = 0, bool IsDown = false, Vector2 Position = default);

    public void ChangeKey(Key key, bool isDown) => _events.Add(new(Kind.Key, (int)key, isDown));
    public void ChangePointer(int button, bool isDown) => _events.Add(new(Kind.Button, button, isDown));

    /// <param name="to">Logical pixels from the lower left corner.</param>
    public void MovePointer(Vector2 to)
    {
        if (_events is [.., { Kind: Kind.Move }]) _events.RemoveAt(_events.Count - 1);
        _events.Add(new(Kind.Move, Position: to));
    }

    public void Type(string text) => _typed += text;
    public void Scroll(float turns) => _wheelNotches += turns;

    /// <summary>Passes on the events that fit into the game's next frame.</summary>
    public void SendTo(GameHost game)
    {
        if (_typed != "") game.Type(_typed);
        if (_wheelNotches != 0) game.Scroll(_wheelNotches);
        (_typed, _wheelNotches) = ("", 0);
        var (passed, isLate) = (0, _events.Count > MaxWaiting);
        for (; passed < _events.Count && (isLate || FitsThisFrame(_events[passed])); passed++)
            SendTo(game, _events[passed]);
        _events.RemoveRange(0, passed);
        _changed.Clear();
        _hasClicked = false;
    }

    private bool FitsThisFrame(InputEvent act) =>
        act.Kind == Kind.Move
            ? !_hasClicked
            : !act.IsDown || !_changed.Contains((act.Kind, act.Code));

    private void SendTo(GameHost game, InputEvent act)
    {
        _changed.Add((act.Kind, act.Code));
        _hasClicked |= act.Kind == Kind.Button;
        switch (act)
        {
            case { Kind: Kind.Move }: game.MovePointer(act.Position); break;
            case { Kind: Kind.Key, IsDown: true }: game.Press((Key)act.Code); break;
            case { Kind: Kind.Key }: game.Release((Key)act.Code); break;
            case { IsDown: true }: game.PressPointer(act.Code); break;
            default: game.ReleasePointer(act.Code); break;
        }
    }
}
