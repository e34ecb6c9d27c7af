namespace Fenwaith.Engine;

/// <summary>
/// Distributes the player's input over frames. The window is polled several times per frame, but the game can only handle one press and
/// release of each key, and one pointer position, per frame. Further input waits for the next frame.
/// </summary>
internal sealed class InputQueue
{
    /// <summary>
    /// Maximum number of events that may wait for a later frame. If there are more, all of them are passed on at once, because otherwise
    /// fast clicks at a low frame rate would take effect seconds later.
    /// </summary>
    private const int MaxWaitingEvents = 8;

    private readonly List<InputEvent> _events = [];
    private readonly HashSet<(EventKind, int)> _changedButtons = [];
    private bool _hasSentClick;
    private string _typedText = "";
    private float _wheelNotches;

    private enum EventKind { Key, Button, Move }

    private readonly record struct InputEvent(EventKind Kind, int Code = 0, bool IsDown = false, Vector2 Position = default);

    public void QueueKeyChange(Key key, bool isDown) => _events.Add(new(EventKind.Key, (int)key, isDown));
    public void QueueButtonChange(int button, bool isDown) => _events.Add(new(EventKind.Button, button, isDown));

    /// <param name="position">Logical pixels from the lower left corner.</param>
    public void MovePointer(Vector2 position)
    {
        if (_events is [.., { Kind: EventKind.Move }]) _events.RemoveAt(_events.Count - 1);
        _events.Add(new(EventKind.Move, Position: position));
    }

    public void Type(string text) => _typedText += text;
    public void Scroll(float notches) => _wheelNotches += notches;

    /// <summary>Passes on the events that fit into the game's next frame.</summary>
    public void SendToGame(GameHost game)
    {
        if (_typedText != "") game.Type(_typedText);
        if (_wheelNotches != 0) game.Scroll(_wheelNotches);
        (_typedText, _wheelNotches) = ("", 0);
        var (sentCount, isOverloaded) = (0, _events.Count > MaxWaitingEvents);
        for (; sentCount < _events.Count && (isOverloaded || FitsIntoFrame(_events[sentCount])); sentCount++)
            SendToGame(game, _events[sentCount]);
        _events.RemoveRange(0, sentCount);
        _changedButtons.Clear();
        _hasSentClick = false;
    }

    private bool FitsIntoFrame(InputEvent inputEvent) =>
        inputEvent.Kind == EventKind.Move
            ? !_hasSentClick
            : !inputEvent.IsDown || !_changedButtons.Contains((inputEvent.Kind, inputEvent.Code));

    private void SendToGame(GameHost game, InputEvent inputEvent)
    {
        _changedButtons.Add((inputEvent.Kind, inputEvent.Code));
        _hasSentClick |= inputEvent.Kind == EventKind.Button;
        switch (inputEvent)
        {
            case { Kind: EventKind.Move }: game.MovePointer(inputEvent.Position); break;
            case { Kind: EventKind.Key, IsDown: true }: game.Press((Key)inputEvent.Code); break;
            case { Kind: EventKind.Key }: game.Release((Key)inputEvent.Code); break;
            case { IsDown: true }: game.PressPointer(inputEvent.Code); break;
            default: game.ReleasePointer(inputEvent.Code); break;
        }
    }
}
