namespace Fenwaith.Engine;

/// <summary>Distributes input over frames: in each, the game only handles one press of a key, and one pointer position.</summary>
internal sealed class InputQueue
{
    /// <summary>Maximum number of waiting events. If there are more, all are passed on, or fast clicks would take seconds.</summary>
    private const int MaxWaitingEvents = 8;

    private readonly List<InputEvent> _events = [];

    // What has been passed on for the next frame so far: keys and pointer buttons, and whether there were any of the latter.
    private readonly HashSet<(EventKind Kind, int Code)> _sentButtons = [];
    private bool _hasSentPointerButton;

    // Text and scrolling never have to wait.
    private string _typedText = "";
    private float _wheelNotches;

    private enum EventKind { Key, Button, Move }

    /// <param name="Code">Number of the key or of the pointer's button.</param>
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

    /// <summary>Whether an event fits: the pointer can't move after a click, and a button that has changed can only go up.</summary>
    private bool FitsIntoFrame(InputEvent inputEvent)
    {
        if (inputEvent.Kind == EventKind.Move) return !_hasSentPointerButton;
        return !inputEvent.IsDown || !_sentButtons.Contains((inputEvent.Kind, inputEvent.Code));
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
