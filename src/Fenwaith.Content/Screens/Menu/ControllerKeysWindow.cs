namespace Fenwaith.Content;

/// <summary>
/// The window in which players assign the keys of a motion controller. It tells them which key to press next, and shows what each key does.
/// </summary>
public static class ControllerKeysWindow
{
    [Resource("DynaUI/Windows/BlasterSetControls")]
    internal static Node Build()
    {
        var instructionLabel = Frames.Text("", Theme.Lead, Theme.Action, weight: FontWeight.SemiBold).Wrapped();
        var keyLabels = BlasterAction.All.Select(static _ => Frames.Text("", alignment: 1, weight: FontWeight.SemiBold)).ToArray();
        var wizard = new BlasterSetControls { textInstruction = instructionLabel, KeyLabels = keyLabels };
        var message = Dialogs.Message("BlasterSetControls", wizard, IconSet.Gear, Theme.Action, UiText.MotionController,
            Layout.Text(instructionLabel).Height(60),
            Layout.Column([.. BlasterAction.All.Zip(keyLabels, BuildRow)]).Gap(4),
            Dialogs.AnswerButtons(
                Buttons.Answer(UiText.Reset, wizard.OnClickSetDefault),
                Buttons.PrimaryAnswer(UiText.Done, wizard.OnClickConfirm)));
        return message.WithChildren(Dialogs.CloseOnEscape(wizard.Hide));

        static Node BuildRow(BlasterAction action, Label keyLabel) =>
            Layout.Row(Layout.Text(action.Name, color: Theme.MutedText), Layout.Space(), Layout.Text(keyLabel)).Height(30);
    }
}
