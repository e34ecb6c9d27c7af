namespace Fenwaith.Content;

/// <summary>The keys of the motion controller: what is asked for, and what each key does.</summary>
public static class ControllerKeysWindow
{
    [Resource("DynaUI/Windows/BlasterSetControls")]
    internal static Node Build()
    {
        var (asks, keys) = (Frames.Text("", Theme.Lead, Theme.Action, weight: FontWeight.SemiBold).Wrapped(), BlasterAction.All.Select(static _ => Frames.Text("", side: 1, weight: FontWeight.SemiBold)).ToArray());
        var wizard = new BlasterSetControls { textInstruction = asks, Values = keys };
        return Dialogs.Message("BlasterSetControls", wizard, Signs.Gear, Theme.Action, Words.MotionController,
            Kit.Text(asks).High(60),
            Kit.Column([.. BlasterAction.All.Zip(keys, static (action, key) => Kit.Row(Kit.Text(action.Name, color: Theme.Soft), Kit.Space(), Kit.Text(key)).High(30))]).Gap(4),
            Dialogs.Answers(Buttons.Quiet(Words.Reset, wizard.OnClickSetDefault, height: Buttons.AnswerHeight), Buttons.Main(Words.Done, wizard.OnClickConfirm, height: Buttons.AnswerHeight)))
            .And(Dialogs.Escape(wizard.Hide));
    }
}
