namespace Fenwaith.Content;

/// <summary>The training for new players, at the gate of the town in the jungle ruins.</summary>
public static class TrainingCourse
{
    private const int Bonus = 2000;

    /// <summary>
    /// The key for leaving the training. It is far away from the keys that the lessons teach, so that players don't press it by accident.
    /// </summary>
    private const Key LeaveKey = Key.Backspace;

    private static readonly Lazy<Mesh> _ring = new(static () =>
    {
        var ring = new MeshBuilder().UseGlow(Theme.Action, 0.9f);
        ring.Lathe(default, Vector3.UnitY, 24, new Vector2(0.1f, 5.2f), new(0.1f, 6), new(0.5f, 6), new(0.5f, 5.2f), new(0.1f, 5.2f));
        return ring.ToMesh();
    });

    private static readonly Lazy<Mesh> _arrow = new(static () =>
    {
        var arrow = new MeshBuilder().UseGlow(Theme.Action, 0.9f);
        arrow.Lathe(default, Vector3.UnitY, 4, new Vector2(0, 0), new(1.6f, 1.2f), new(1.6f, 0.5f), new(3.6f, 0.5f), new(3.6f, 0));
        return arrow.ToMesh();
    });

    [Resource(TutorialManager.TemplatePath)]
    internal static Node Build()
    {
        var start = new Node("Start", at: new(190, 0, 66));
        TutorialMission[] missions =
        [
            DriveTo(Words.TeachDriving, Words.TouchDriving, new(190, 0, 96)),
            DriveTo(Words.TeachLooking, Words.TouchLooking, new(240, 0, 112)),
            Drone(Words.TeachGuns, Words.TouchGuns, ahead: 45, hitPoints: 160),
            Drone(Words.TeachRockets, Words.TouchRockets, ahead: 45, hitPoints: 45, FiresLockedRockets,
                waitsForPractice: true),
            DriveTo(Words.TeachShield, Words.TouchShield,
                practises: static (_, own) => own.ShieldActivated()),
            Drone(Words.TeachScope, Words.TouchScope, ahead: 120, hitPoints: 160, FiresThroughScope),
        ];
        var lesson = LessonPanel(out var screen);
        return new Node("TutorialManager")
        {
            new TutorialManager { bonus = Bonus, missions = missions, uiManager = screen, Start = start },
            start,
        }.And([.. missions.Select(static mission => mission.Node)]).And(
            new Node("UITutorial") { new ScreenLayer(), screen, lesson });

        static bool FiresLockedRockets(GameManager battle, VehicleController own) =>
            own.rocketLocking?.lockState == LockState.locked && own.GetSecondaryWeapon() is { IsFiring: true };

        static bool FiresThroughScope(GameManager battle, VehicleController own) =>
            battle.IsActiveSniper && own.WeaponHubs.Any(static hub => hub.weapon is { IsFiring: true });
    }

    /// <summary>The panel that tells the player what to do next. Its arrows point towards the target.</summary>
    private static Node LessonPanel(out UITutorialManager screen)
    {
        var leave = Kit.Row(Kit.Text(Words.LeaveTraining, Theme.Small, Theme.Soft), Parts.Key(LeaveKey.ToString()));
        leave.Gap(10).Pad(12, 0).Height(SystemUtils.IsMobilePlatform ? 44 : 30).Pin(1, 1, 8, 8).Named("Leave");
        leave.Add(new Button { Clicked = UITutorialManager.OnClickExitTutorialButton, Key = LeaveKey });
        var lesson = Kit.Column().Gap(6).Pad(28, 16).Width(880).With(Frames.Panel()).Named("Lesson");
        lesson.Pin(0.5f, 1, 0, Theme.ScreenMargin).And(
            Kit.Text(out var step, Theme.Small, Theme.Action, weight: FontWeight.SemiBold),
            Kit.Lines(out var text, Theme.Lead),
            Kit.Row().Gap(10).Align(0).And(
                Parts.Icon(IconSet.Left, 44, Theme.Action).As(out var left),
                Kit.Number(out var way, Theme.Small, Theme.Action),
                Parts.Icon(IconSet.Right, 44, Theme.Action).As(out var right)),
            leave);
        screen = new()
        {
            missionText = text,
            StepLabel = step,
            DistanceLabel = way,
            ToLeft = left.Get<Icon>()!,
            ToRight = right.Get<Icon>()!,
            exitTutorialButton = leave,
        };
        return lesson;
    }

    /// <param name="at">The position that the player has to reach. If it is null, the target is placed ahead of the vehicle when
    /// the lesson begins.</param>
    private static TutorialMission DriveTo(
        Phrase text, Phrase byTouch, Vector3? at = null, Func<GameManager, VehicleController, bool>? practises = null)
    {
        var light = Arrow(height: 6).With(Glowing(_ring.Value));
        var mission = new TutorialMissionMoveTo
        {
            missionText = SystemUtils.IsMobilePlatform ? byTouch : text,
            targetPoint = light,
            TargetDistance = at == null ? 60 : 0,
            IsPractising = practises,
        };
        _ = new Node("Destination", at: at ?? default, layer: Layers.GetNumber("Ignore Raycast"))
        {
            mission,
            new Collider { IsVolume = true, Shape = ColliderShape.Box(12, 16, 12) },
            light,
        };
        return mission;
    }

    private static TutorialMission Drone(
        Phrase text, Phrase byTouch, float ahead, int hitPoints,
        Func<GameManager, VehicleController, bool>? practises = null, bool waitsForPractice = false)
    {
        var arrow = Arrow(height: 3, roomForName: 100);
        var mission = new TutorialMissionDestroy
        {
            missionText = SystemUtils.IsMobilePlatform ? byTouch : text,
            targetPoint = arrow,
            TargetDistance = ahead,
            HitPoints = hitPoints,
            WaitsForPractice = waitsForPractice,
            IsPractising = practises,
        };
        _ = new Node("Drone") { mission, arrow };
        return mission;
    }

    /// <summary>An arrow that bobs above the target of a lesson.</summary>
    private static Node Arrow(float height, float roomForName = 0)
    {
        var arrow = new Node("Arrow", at: new(0, height, 0)) { Glowing(_arrow.Value) };
        return new("Light") { arrow, new TargetControl { arrow = arrow, minY = height, maxY = height + 2, RoomForName = roomForName } };
    }

    private static Model Glowing(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) } };

    [Resource("DynaUI/Windows/WindowTutorialEnd")]
    internal static Node End() =>
        Dialogs.Message("WindowTutorialEnd", controller: null, IconSet.Check, Theme.Good, Words.TrainingIsOver,
            Kit.Row(Kit.Text(Words.TrainingBonus, color: Theme.Soft), Parts.Money(Bonus)).Gap(14).Align(0),
            Kit.Space(4),
            Dialogs.Answers(Buttons.MainAnswer(Words.MainMenu, TutorialManager.OnClickEndTutorial)));
}
