namespace Fenwaith.Content;

/// <summary>
/// The window in which players assign the keys of a motion controller. It tells them which key to press next, and shows what each key does.
/// </summary>
public static class ControllerKeysWindow
{
    [Resource("DynaUI/Windows/BlasterSetControls")]
    internal static Node Build()
    {
        var asks = Frames.Text("", Theme.Lead, Theme.Action, weight: FontWeight.SemiBold).Wrapped();
        var keys = BlasterAction.All.Select(static _ => Frames.Text("", side: 1, weight: FontWeight.SemiBold)).ToArray();
        var wizard = new BlasterSetControls { textInstruction = asks, Values = keys };
        var message = Dialogs.Message("BlasterSetControls", wizard, IconSet.Gear, Theme.Action, Words.MotionController,
            Kit.Text(asks).Height(60),
            Kit.Column([.. BlasterAction.All.Zip(keys, Line)]).Gap(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Reset, wizard.OnClickSetDefault),
                Buttons.MainAnswer(Words.Done, wizard.OnClickConfirm)));
        return message.And(Dialogs.CloseOnEscape(wizard.Hide));

        static Node Line(BlasterAction action, Label key) =>
            Kit.Row(Kit.Text(action.Name, color: Theme.Soft), Kit.Space(), Kit.Text(key)).Height(30);
    }
}
