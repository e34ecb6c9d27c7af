namespace Fenwaith.Content;

/// <summary>The window in which players assign the keys of a motion controller, one after the other.</summary>
public static class ControllerKeysWindow
{
    [Resource("DynaUI/Windows/BlasterSetControls")]
    internal static Node Build()
    {
        var instructionLabel = Labels.CreateLabel("", Theme.LeadFontSize, Theme.PrimaryColor, weight: FontWeight.SemiBold).WithWrapping();
        var keyLabels = AssignableAction.All
            .Select(static _ => Labels.CreateLabel("", alignment: Alignment.End, weight: FontWeight.SemiBold)).ToArray();
        var wizard = new ControllerKeyEditor { Instruction = instructionLabel, KeyLabels = keyLabels };
        var message = Dialogs.BuildMessage("BlasterSetControls", wizard, IconSet.Gear, Theme.PrimaryColor, UiText.MotionController,
            Layout.Text(instructionLabel).Height(60),
            Layout.Column([.. AssignableAction.All.Zip(keyLabels, BuildRow)]).Gap(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Reset, wizard.OnClickSetDefault),
                Buttons.BuildPrimaryAnswerButton(UiText.Done, wizard.OnClickConfirm)));
        return message.WithChildren(Dialogs.BuildEscapeButton(wizard.Hide));

        static Node BuildRow(AssignableAction action, Label keyLabel) =>
            Layout.Row(Layout.Text(action.Name, color: Theme.MutedText), Layout.Space(), Layout.Text(keyLabel)).Height(30);
    }
}
