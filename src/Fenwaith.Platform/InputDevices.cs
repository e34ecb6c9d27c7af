namespace Fenwaith.Platform;

/// <summary>The keyboard and the pointer. They can be read several times in a frame; the game gets their input once.</summary>
internal sealed class InputDevices
{
    private readonly InputQueue _queue = new();
    private readonly KeyboardReader _keyboard;
    private readonly PointerReader _pointer;
    private readonly PointerCapture _pointerCapture = new();

    public InputDevices(Action toggleFullScreen)
    {
        _pointer = new(_queue, _pointerCapture);
        _keyboard = new(_queue, () =>
        {
            toggleFullScreen();
            _pointerCapture.BlockBriefly();
        });
    }

    /// <summary>Reads everything that the last poll has returned, because raylib discards it at the next one.</summary>
    public void Read(Viewport viewport)
    {
        if (Raylib.WindowShouldClose()) App.Quit();
        _keyboard.Read();
        _pointer.Read(viewport);
    }

    public void SendToGame(GameHost game)
    {
        _queue.SendToGame(game);
        _pointerCapture.SendMovement(game);
    }

    public void UpdatePointerCapture(bool isWindowInFront) => _pointerCapture.Update(isWindowInFront);

    public void OnWindowChanged(bool hasNewSize)
    {
        if (hasNewSize) _pointer.ForgetPosition();
        _pointerCapture.BlockBriefly();
    }
}
