namespace Fenwaith.Game;

/// <summary>
/// A picture that tells whether the player has a layout of his own for the controls on the screen.
/// A click leads to the keys of the motion controller.
/// </summary>
public sealed class SwitchEditor : Component
{
    public required Sign image { get; init; }
    public required Color EditorOnColor { get; init; }
    public required Color EditorOffColor { get; init; }
    public bool EditorOn { get; private set; }

    public override void Created() => Setup();

    public void Setup() => Show(!ControlLayout.IsUsual);
    public void SetAsEdited() => Show(isOn: true);
    public void SetAsDefault() => Show(isOn: false);

    public static void OnClickSwitchEditor() => OptionsList.OnClickController();

    private void Show(bool isOn)
    {
        EditorOn = isOn;
        image.Color = isOn ? EditorOnColor : EditorOffColor;
    }
}
