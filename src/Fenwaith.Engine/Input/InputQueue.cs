namespace Fenwaith.Engine;

/// <summary>Distributes input over frames, so that quick key presses and clicks aren't lost.</summary>
/// <remarks>In each frame, the game can only handle one press of each key, and one position of the pointer.</remarks>
internal sealed class InputQueue
{
    /// <summary>Maximum number of waiting events. With more, all are sent at once to catch up.</summary>
    private const int MaxWaitingEvents = 8;

    private readonly List<InputEvent> _events = [];

    // The keys and pointer buttons that have already been sent for the next frame.
    private readonly HashSet<(EventKind Kind, int Code)> _sentButtons = [];
    private bool _hasSentPointerButton;

    // Text and scrolling never have to wait.
    private string _typedText = "";
    private float _wheelNotches;

    private enum EventKind { Key, Button, Move }

    /// <param name="Code">Number of the key or of the pointer's button.</param>
    private readonly record struct InputEvent(
        EventKind Kind, int Code = 0, bool IsDown = false, Vector2 Position = default);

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
        var isOverloaded = _events.Count > MaxWaitingEvents;
        var sentCount = 0;
        while (sentCount < _events.Count)
        {
            var nextEvent = _events[sentCount];
            if (!isOverloaded && !FitsIntoFrame(nextEvent)) break;
            SendEvent(game, nextEvent);
            sentCount++;
        }
        _events.RemoveRange(0, sentCount);
        _sentButtons.Clear();
        _hasSentPointerButton = false;
    }

    /// <summary>Whether the game can handle an event in the same frame as those that have already been sent.</summary>
    private bool FitsIntoFrame(InputEvent inputEvent)
    {
        // After a click, the pointer has to stay where it is, or the click would hit something else.
        if (inputEvent.Kind == EventKind.Move) return !_hasSentPointerButton;
        // A button that has already changed in this frame can still be released, but not pressed again.
        var isRelease = !inputEvent.IsDown;
        return isRelease || !_sentButtons.Contains((inputEvent.Kind, inputEvent.Code));
    }

    private void SendEvent(GameHost game, InputEvent inputEvent)
    {
        _sentButtons.Add((inputEvent.Kind, inputEvent.Code));
        _hasSentPointerButton |= inputEvent.Kind == EventKind.Button;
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
