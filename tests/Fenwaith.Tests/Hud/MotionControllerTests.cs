using Fenwaith.Game;
using static Fenwaith.Game.BlasterKeyEnum;

namespace Fenwaith.Tests;

public sealed class MotionControllerTests
{
    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void Motion_controller_keys_are_set_one_by_one_and_saved_after_confirmation()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        var controller = new FakeMotionController();
        ExternalServices.MotionController = controller;
        ExternalServices.Permissions = controller;
        Settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ControllerKeyEditor.Open();
        game.Advance(0.5);
        game.Tap("Yes"); // starts the setup of the controller
        game.Advance(0.5);
        game.Tap("Yes"); // grants the permission to look for the controller
        game.Advance(1);
        var setupWindow = Scenes.Find("BlasterSetControls")!.Get<ControllerKeyEditor>()!;
        Assert.Equal("PRESS ANY BUTTON TO SET UP", setupWindow.Instruction.Text);

        Press(THUMB1, C);
        Assert.Equal("PRESS \"MENU\" BUTTON", setupWindow.Instruction.Text);
        Press(C); // ignored, because this key is already assigned to "Play"
        Press(THUMB1);
        Assert.Equal("PRESS \"FIRE\" BUTTON", setupWindow.Instruction.Text);
        Assert.Equal(("C", "THUMB1", ""), (setupWindow.KeyLabels[0].Text, setupWindow.KeyLabels[1].Text, setupWindow.KeyLabels[2].Text));
        Assert.Equal(THUMB1, Settings.PlayButton);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name); // pressing the key for "Play" must not start a battle during the setup
        setupWindow.OnClickConfirm();
        Assert.Equal((C, THUMB1), (Settings.PlayButton, Settings.MenuButton));
        Assert.Equal((FIRE, FORWARD), (Settings.FireButton, Settings.MoveForwardButton));

        GameWindow.ControllerKeys.Show<ControllerKeyEditor>()?.Show();
        Press(A, A, B, C, D, E, F, X, Y, THUMB2, FIRE, BACKWARD);
        Assert.Equal("PRESS ANY BUTTON TO SET UP", setupWindow.Instruction.Text);
        setupWindow.Hide(); // the player cancels the setup
        Assert.Equal((C, FIRE), (Settings.PlayButton, Settings.FireButton));
        setupWindow.OnClickSetDefault(); // restoring the default keys needs no confirmation
        Assert.Equal(THUMB1, Settings.PlayButton);

        void Press(params ReadOnlySpan<BlasterKeyEnum> keys)
        {
            foreach (var key in keys)
            {
                controller.HeldKey = key;
                game.Advance(0.2);
                controller.HeldKey = NONE;
                game.Advance(0.05);
            }
        }
    }

    [Fact]
    public void Motion_controller_menu_key_closes_the_results_unless_held_since_the_battle()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var controller = new FakeMotionController { HeldKey = Settings.MenuButton };
        ExternalServices.MotionController = controller;
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(2);
        Assert.Equal(AppConstant.SceneGameResults, Scenes.Name);
        controller.HeldKey = NONE;
        game.Advance(0.1);
        controller.HeldKey = Settings.MenuButton;
        game.Advance(5);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);
    }

    private sealed class FakeMotionController : IMotionController, IPermissions
    {
        public BlasterKeyEnum HeldKey { get; set; }
        public bool IsConnected { get; private set; }
        public float Pitch => 0;
        public float Yaw => 0;
        public void Start() => IsConnected = true;
        public bool IsDown(int keyCode) => keyCode == (int)HeldKey;
        public bool IsGranted(string name) => false;
        public void RequestPermission(string name, Action<bool> callback) => ExternalServices.CallNextFrame(() => callback(true));
    }
}
