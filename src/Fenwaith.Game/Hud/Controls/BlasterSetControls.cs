namespace Fenwaith.Game;

/// <summary>
/// The window in which the player assigns the keys of the motion controller. After the first key press, each further key is assigned to the
/// next action. The keys are only saved when the player confirms them.
/// </summary>
public sealed class BlasterSetControls : Component
{
    private readonly BlasterKeyEnum[] _assignedKeys = new BlasterKeyEnum[BlasterAction.All.Length];
    private readonly Swipe _swipe = new();

    /// <summary>Index of the action for which a key is expected. Null before the player has started.</summary>
    private int? _actionIndex;

    /// <summary>The key that the player is holding. It's remembered so that a long press counts only once.</summary>
    private BlasterKeyEnum _heldKey;

    public required Label textInstruction { get; init; }

    /// <summary>Labels that show the assigned keys, in the same order as the actions in <see cref="BlasterAction.All"/>.</summary>
    public required IReadOnlyList<Label> KeyLabels { get; init; }

    public void Show()
    {
        for (var i = 0; i < _assignedKeys.Length; i++) _assignedKeys[i] = BlasterAction.All[i].Key(UserSettings.Instance);
        _actionIndex = null;
        _heldKey = GetPressedKey();
        ShowPrompt();
    }

    public void Hide() => GameWindow.ControllerKeys.Hide();

    public override void OnFrame()
    {
        if (_swipe.CheckSwipe().Y < 0) Hide();
        var key = GetPressedKey();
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
        for (var i = 0; i < _assignedKeys.Length; i++) _assignedKeys[i] = BlasterAction.All[i].DefaultKey;
        SaveKeys();
        _actionIndex = null;
        ShowPrompt();
    }

    /// <summary>Saves the assigned keys. Actions without a key get their default one.</summary>
    private void SaveKeys()
    {
        for (var i = 0; i < _assignedKeys.Length; i++)
        {
            var action = BlasterAction.All[i];
            action.SetKey(UserSettings.Instance, _assignedKeys[i] == BlasterKeyEnum.NONE ? action.DefaultKey : _assignedKeys[i]);
        }
        BackEndManager.Instance?.Settings.UploadControllerButtons();
    }

    private void AssignKey(BlasterKeyEnum key)
    {
        if (_actionIndex is { } index)
        {
            if (_assignedKeys.Contains(key)) return; // the key already belongs to an action
            _assignedKeys[index] = key;
            _actionIndex = index + 1 < _assignedKeys.Length ? index + 1 : null;
        }
        else
        {
            Array.Clear(_assignedKeys);
            _actionIndex = 0;
        }
        ShowPrompt();
    }

    private void ShowPrompt()
    {
        if (_actionIndex is { } index)
            textInstruction.Text = UiText.PressButton.Format(BlasterAction.All[index].Name.ToString().ToUpperInvariant());
        else textInstruction.Text = UiText.PressAnyButton;
        for (var i = 0; i < _assignedKeys.Length; i++)
            KeyLabels[i].Text = _assignedKeys[i] == BlasterKeyEnum.NONE ? "" : _assignedKeys[i].ToString();
    }

    private static BlasterKeyEnum GetPressedKey()
    {
        for (var key = BlasterKeyEnum.A; key <= BlasterKeyEnum.FORWARD; key++)
            if (ExternalServices.MotionController.IsDown((int)key)) return key;
        return BlasterKeyEnum.NONE;
    }
}
