namespace Fenwaith.Content;

/// <summary>The tutorial for new players, at the gate of the town in the jungle ruins.</summary>
public static class TrainingCourse
{
    private const int BonusCoins = 2000;

    /// <summary>
    /// The key for leaving the tutorial. It is far away from the keys that the lessons teach, so that players don't press it by accident.
    /// </summary>
    private const Key LeaveKey = Key.Backspace;

    private static readonly Lazy<Mesh> _ringMesh = new(static () =>
    {
        var ring = new MeshBuilder().UseGlow(Theme.PrimaryColor, 0.9f);
        ring.AddLathe(default, Vector3.UnitY, 24, new Vector2(0.1f, 5.2f), new(0.1f, 6), new(0.5f, 6), new(0.5f, 5.2f), new(0.1f, 5.2f));
        return ring.ToMesh();
    });

    private static readonly Lazy<Mesh> _arrowMesh = new(static () =>
    {
        var arrow = new MeshBuilder().UseGlow(Theme.PrimaryColor, 0.9f);
        arrow.AddLathe(default, Vector3.UnitY, 4, new Vector2(0, 0), new(1.6f, 1.2f), new(1.6f, 0.5f), new(3.6f, 0.5f), new(3.6f, 0));
        return arrow.ToMesh();
    });

    [Resource(TutorialManager.TemplatePath)]
    internal static Node Build()
    {
        var startNode = new Node("Start", position: new(190, 0, 66));
        TutorialMission[] missions =
        [
            BuildDriveLesson(UiText.DrivingLesson, UiText.DrivingLessonTouch, new(190, 0, 96)),
            BuildDriveLesson(UiText.CameraLesson, UiText.CameraLessonTouch, new(240, 0, 112)),
            BuildDroneLesson(UiText.CannonLesson, UiText.CannonLessonTouch, distance: 45, hitPoints: 160),
            BuildDroneLesson(UiText.RocketLesson, UiText.RocketLessonTouch, distance: 45, hitPoints: 45, FiresLockedRockets,
                waitsForPractice: true),
            BuildDriveLesson(UiText.ShieldLesson, UiText.ShieldLessonTouch,
                isPractising: static (_, ownVehicle) => ownVehicle.EnergyShield.IsRaised),
            BuildDroneLesson(UiText.ScopeLesson, UiText.ScopeLessonTouch, distance: 120, hitPoints: 160, FiresThroughScope),
        ];
        var manager = CreateLessonPanel();
        return new Node("TutorialManager")
        {
            new TutorialManager { bonus = BonusCoins, missions = missions, uiManager = manager, Start = startNode },
            startNode,
        }.WithChildren([.. missions.Select(static mission => mission.Node)]).WithChildren(
            new Node("UITutorial") { new ScreenLayer(), manager, BuildLessonPanel(manager) });

        static bool FiresLockedRockets(GameManager battle, VehicleController ownVehicle) =>
            ownVehicle.rocketLocking?.lockState == LockState.locked && ownVehicle.Weapons.SecondaryWeapon is { IsFiring: true };

        static bool FiresThroughScope(GameManager battle, VehicleController ownVehicle) =>
            battle.View.IsSniperActive && ownVehicle.Weapons.Hubs.Any(static hub => hub.weapon is { IsFiring: true });
    }

    private static UITutorialManager CreateLessonPanel() => new()
    {
        missionText = Frames.CreateLabel("", Theme.LeadFontSize).WithWrapping(),
        StepLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.PrimaryColor, weight: FontWeight.SemiBold),
        DistanceLabel = Frames.CreateNumberLabel("", Theme.SmallFontSize, Theme.PrimaryColor),
        ToLeft = new() { Shape = IconSet.Left, Color = Theme.PrimaryColor },
        ToRight = new() { Shape = IconSet.Right, Color = Theme.PrimaryColor },
        exitTutorialButton = Layout.Row(Layout.Text(UiText.LeaveTraining, Theme.SmallFontSize, Theme.MutedText),
            UiElements.BuildKeyCap(LeaveKey.ToString())).Named("Leave"),
    };

    /// <summary>The panel that tells the player what to do next. Its arrows point towards the target.</summary>
    private static Node BuildLessonPanel(UITutorialManager manager)
    {
        var leaveButton = manager.exitTutorialButton;
        leaveButton.Gap(10).Pad(12, 0).Height(SystemUtils.IsMobilePlatform ? 44 : 30).Pin(1, 1, 8, 8)
            .With(new Button { Clicked = UITutorialManager.OnClickExitTutorialButton, Key = LeaveKey });
        return Layout.Column().Gap(6).Pad(28, 16).Width(880).With(Frames.CreatePanel()).Named("Lesson")
            .Pin(0.5f, 1, 0, Theme.ScreenMargin).WithChildren(
                Layout.Text(manager.StepLabel),
                Layout.Text(manager.missionText),
                Layout.Row(BuildDirection(manager.ToLeft), Layout.Text(manager.DistanceLabel), BuildDirection(manager.ToRight))
                    .Gap(10).Align(0),
                leaveButton);

        static Node BuildDirection(Icon arrow) => new Node("Sign", size: new(44)) { arrow }.Size(44, 44);
    }

    /// <param name="position">The position that the player has to reach. If it is null, the target is placed ahead of the vehicle when
    /// the lesson begins.</param>
    private static TutorialMission BuildDriveLesson(
        Phrase text, Phrase touchText, Vector3? position = null, Func<GameManager, VehicleController, bool>? isPractising = null)
    {
        var marker = BuildArrow(height: 6).With(CreateGlowingModel(_ringMesh.Value));
        var mission = new TutorialMissionMoveTo
        {
            missionText = SystemUtils.IsMobilePlatform ? touchText : text,
            targetPoint = marker,
            TargetDistance = position == null ? 60 : 0,
            IsPractising = isPractising,
        };
        _ = new Node("Destination", position: position ?? default, layer: Layers.GetNumber("Ignore Raycast"))
        {
            mission,
            new Collider { IsVolume = true, Shape = ColliderShape.Box(12, 16, 12) },
            marker,
        };
        return mission;
    }

    private static TutorialMission BuildDroneLesson(
        Phrase text, Phrase touchText, float distance, int hitPoints,
        Func<GameManager, VehicleController, bool>? isPractising = null, bool waitsForPractice = false)
    {
        var arrow = BuildArrow(height: 3, nameHeight: 100);
        var mission = new TutorialMissionDestroy
        {
            missionText = SystemUtils.IsMobilePlatform ? touchText : text,
            targetPoint = arrow,
            TargetDistance = distance,
            HitPoints = hitPoints,
            RequiresPractice = waitsForPractice,
            IsPractising = isPractising,
        };
        _ = new Node("Drone") { mission, arrow };
        return mission;
    }

    /// <summary>An arrow that bobs above the target of a lesson.</summary>
    private static Node BuildArrow(float height, float nameHeight = 0)
    {
        var arrow = new Node("Arrow", position: new(0, height, 0)) { CreateGlowingModel(_arrowMesh.Value) };
        return new("Light") { arrow, new TargetControl { arrow = arrow, minY = height, maxY = height + 2, NameHeight = nameHeight } };
    }

    private static Model CreateGlowingModel(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) } };

    [Resource("DynaUI/Windows/WindowTutorialEnd")]
    internal static Node BuildEndWindow() =>
        Dialogs.BuildMessage("WindowTutorialEnd", controller: null, IconSet.Check, Theme.SuccessColor, UiText.TrainingIsOver,
            Layout.Row(Layout.Text(UiText.TrainingBonus, color: Theme.MutedText), UiElements.BuildMoney(BonusCoins)).Gap(14).Align(0),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildPrimaryAnswerButton(UiText.MainMenu, TutorialManager.OnClickEndTutorial)));
}
