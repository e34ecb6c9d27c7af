namespace Fenwaith.Game;

/// <summary>
/// The window in which the player assigns the keys of the motion controller, one action after another. The first key press starts this, and
/// each further key is assigned to the next action. Nothing is saved until the player confirms.
/// </summary>
public sealed class BlasterSetControls : Component
{
    private readonly BlasterKeyEnum[] _keys = new BlasterKeyEnum[BlasterAction.All.Length];
    private readonly Swipe _swipe = new();

    /// <summary>Index of the action for which a key is expected. Negative before the player has started.</summary>
    private int _actionIndex;

    /// <summary>The key that the player is holding. It's remembered so that a long press counts only once.</summary>
    private BlasterKeyEnum _heldKey;

    public required Label textInstruction { get; init; }

    /// <summary>Labels that show the assigned keys, in the order of <see cref="BlasterAction.All"/>.</summary>
    public required IReadOnlyList<Label> Values { get; init; }

    public void Show()
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = BlasterAction.All[i].Key(UserSettings.Instance);
        _actionIndex = -1;
        _heldKey = PressedKey();
        ShowPrompt();
    }

    public void Hide() => WindowManager.HideWindowBlasterSetControls();

    public override void Frame()
    {
        if (_swipe.CheckSwipe().Y < 0) Hide();
        var key = PressedKey();
        if (key != _heldKey && key != BlasterKeyEnum.NONE) AssignKey(key);
        _heldKey = key;
    }

    public void OnClickConfirm()
    {
        SaveKeys();
        Hide();
    }

    /// <summary>Restores the default keys and saves them immediately.</summary>
    public void OnClickSetDefault()
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = BlasterAction.All[i].DefaultKey;
        SaveKeys();
        _actionIndex = -1;
        ShowPrompt();
    }

    /// <summary>Saves the assigned keys. Actions without a key get their default one.</summary>
    private void SaveKeys()
    {
        for (var i = 0; i < _keys.Length; i++)
        {
            var action = BlasterAction.All[i];
            action.Bind(UserSettings.Instance, _keys[i] == BlasterKeyEnum.NONE ? action.DefaultKey : _keys[i]);
        }
        BackEndManager.Instance?.UploadSetupBlaster();
    }

    private void AssignKey(BlasterKeyEnum key)
    {
        if (_actionIndex < 0) Array.Clear(_keys);
        else if (_keys.Contains(key)) return; // the key already belongs to an action
        else _keys[_actionIndex] = key;
        _actionIndex = _actionIndex + 1 < _keys.Length ? _actionIndex + 1 : -1;
        ShowPrompt();
    }

    private void ShowPrompt()
    {
        if (_actionIndex < 0) textInstruction.Text = Words.PressAnyButton;
        else textInstruction.Text = Words.PressButton.With(BlasterAction.All[_actionIndex].Name.ToString().ToUpperInvariant());
        for (var i = 0; i < _keys.Length; i++)
            Values[i].Text = _keys[i] == BlasterKeyEnum.NONE ? "" : _keys[i].ToString();
    }

    private static BlasterKeyEnum PressedKey()
    {
        for (var key = BlasterKeyEnum.A; key <= BlasterKeyEnum.FORWARD; key++)
            if (ExternalServices.MotionController.IsDown((int)key)) return key;
        return BlasterKeyEnum.NONE;
    }
}
