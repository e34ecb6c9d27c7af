namespace Fenwaith.Game;

/// <summary>
/// An icon that shows whether the player has changed the layout of the touch controls. A click opens the key settings of the motion
/// controller.
/// </summary>
public sealed class SwitchEditor : Component
{
    public required Icon image { get; init; }
    public required Color EditorOnColor { get; init; }
    public required Color EditorOffColor { get; init; }
    public bool EditorOn { get; private set; }

    public override void Created() => Setup();

    public void Setup() => Show(!ControlLayout.IsDefault);
    public void SetAsEdited() => Show(isOn: true);
    public void SetAsDefault() => Show(isOn: false);

    public static void OnClickSwitchEditor() => OptionsList.OnClickController();

    private void Show(bool isOn)
    {
        EditorOn = isOn;
        image.Color = isOn ? EditorOnColor : EditorOffColor;
    }
}
