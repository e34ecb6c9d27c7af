namespace Fenwaith.Game;

/// <summary>The window in which the player assigns the motion controller's keys, and then confirms them.</summary>
public class ControllerKeyEditor : Component
{
    private static readonly BlasterKeyEnum[] _keys =
        Array.FindAll(Enum.GetValues<BlasterKeyEnum>(), static key => key != BlasterKeyEnum.NONE);

    private readonly UserSettings _settings = UserSettings.Instance;
    private readonly KeyAssignment _assignment = new();
    private readonly Swipe _swipe = new();
    private BlasterKeyEnum _heldKey; // remembered, so that a long press counts only once

    public required Label Instruction { get; init; }

    /// <summary>The assigned keys, in the order of the actions in <see cref="AssignableAction.All"/>.</summary>
    public required IReadOnlyList<Label> KeyLabels { get; init; }

    /// <summary>Opens the window or, in the menu, a prompt that leads to it once a controller is connected.</summary>
    public static void Open()
    {
        if (MenuManager.Instance != null) MenuPrompts.ShowControllerSetup();
        else GameWindow.ControllerKeys.Show<ControllerKeyEditor>()?.Show();
    }

    /// <summary>Shows the saved keys. Called whenever the window opens.</summary>
    public void Show()
    {
        _assignment.Load(_settings);
        _heldKey = GetPressedKey();
        ShowAssignment();
    }

    public void Hide() => GameWindow.ControllerKeys.Hide();

    public override void OnFrame()
    {
        var isSwipedDown = _swipe.CheckSwipe().Y < 0;
        if (isSwipedDown) Hide();
        var key = GetPressedKey();
        if (key != _heldKey && key != BlasterKeyEnum.NONE)
        {
            _assignment.Press(key);
            ShowAssignment();
        }
        _heldKey = key;
    }

    public void OnClickConfirm()
    {
        Save();
        Hide();
    }

    /// <summary>Restores the default keys and saves them immediately.</summary>
    public void OnClickSetDefault()
    {
        _assignment.RestoreDefaults();
        Save();
        ShowAssignment();
    }

    private void Save()
    {
        _assignment.Save(_settings);
        BackEndManager.Instance?.Settings.UploadControllerButtons();
    }

    private void ShowAssignment()
    {
        Instruction.Text = _assignment.CurrentAction is { } action
            ? UiText.PressButton.Format(action.Name.ToString().ToUpperInvariant())
            : UiText.PressAnyButton;
        for (var i = 0; i < KeyLabels.Count; i++)
            KeyLabels[i].Text = _assignment.Keys[i] == BlasterKeyEnum.NONE ? "" : _assignment.Keys[i].ToString();
    }

    private static BlasterKeyEnum GetPressedKey()
    {
        foreach (var key in _keys)
            if (ExternalServices.MotionController.IsDown((int)key)) return key;
        return BlasterKeyEnum.NONE;
    }
}
