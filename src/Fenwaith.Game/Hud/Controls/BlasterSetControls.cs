namespace Fenwaith.Game;

/// <summary>
/// Asks for the keys of the motion controller, one action after the other. The first key that is pressed begins; from then on each one
/// goes to the next action. None of them counts until the player confirms.
/// </summary>
public sealed class BlasterSetControls : Component
{
    private readonly BlasterKeyEnum[] _keys = new BlasterKeyEnum[BlasterAction.All.Length];
    private readonly Swipe _swipe = new();

    /// <summary>The place of the action that is asked for; below 0 before the first one.</summary>
    private int _asked;

    /// <summary>One press is one answer, however long it is.</summary>
    private BlasterKeyEnum _held;

    public required Label textInstruction { get; init; }

    /// <summary>The key of each action, in their order.</summary>
    public required IReadOnlyList<Label> Values { get; init; }

    public void Show()
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = BlasterAction.All[i].Key(UserSettings.Instance);
        _asked = -1;
        _held = PressedKey();
        Tell();
    }

    public void Hide() => WindowManager.HideWindowBlasterSetControls();

    public override void Frame()
    {
        if (_swipe.Take().Y < 0) Hide();
        var key = PressedKey();
        if (key != _held && key != BlasterKeyEnum.NONE) Take(key);
        _held = key;
    }

    public void OnClickConfirm()
    {
        Keep();
        Hide();
    }

    /// <summary>Counts at once.</summary>
    public void OnClickSetDefault()
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = BlasterAction.All[i].Usual;
        Keep();
        _asked = -1;
        Tell();
    }

    /// <summary>Actions without a key get their usual one.</summary>
    private void Keep()
    {
        for (var i = 0; i < _keys.Length; i++)
        {
            var action = BlasterAction.All[i];
            action.Bind(UserSettings.Instance, _keys[i] == BlasterKeyEnum.NONE ? action.Usual : _keys[i]);
        }
        BackEndManager.Instance?.UploadSetupBlaster();
    }

    private void Take(BlasterKeyEnum key)
    {
        if (_asked < 0) Array.Clear(_keys);
        else if (_keys.Contains(key)) return; // it has an action already
        else _keys[_asked] = key;
        _asked = _asked + 1 < _keys.Length ? _asked + 1 : -1;
        Tell();
    }

    private void Tell()
    {
        if (_asked < 0) textInstruction.Text = Words.PressAnyButton;
        else textInstruction.Text = Words.PressButton.With(BlasterAction.All[_asked].Name.ToString().ToUpperInvariant());
        for (var i = 0; i < _keys.Length; i++) Values[i].Text = _keys[i] == BlasterKeyEnum.NONE ? "" : _keys[i].ToString();
    }

    private static BlasterKeyEnum PressedKey()
    {
        for (var key = BlasterKeyEnum.A; key <= BlasterKeyEnum.FORWARD; key++)
            if (Outside.MotionController.IsDown((int)key)) return key;
        return BlasterKeyEnum.NONE;
    }
}
