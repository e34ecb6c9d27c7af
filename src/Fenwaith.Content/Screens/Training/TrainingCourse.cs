namespace Fenwaith.Content;

/// <summary>The tutorial for new players, at the gate of the town in the jungle ruins.</summary>
public static class TrainingCourse
{
    private const int BonusCoins = 2000;
    // Metres ahead of the vehicle, for lessons without a fixed position.
    private const float NextDestinationDistance = 60;

    [Resource(TutorialManager.TemplatePath)]
    internal static Node Build()
    {
        var startNode = new Node("Start", position: new(190, 0, 66));
        TutorialMission[] missions =
        [
            BuildDriveLesson(UiText.DrivingLesson, UiText.DrivingLessonTouch, position: new(190, 0, 96)),
            BuildDriveLesson(UiText.CameraLesson, UiText.CameraLessonTouch, position: new(240, 0, 112)),
            BuildDroneLesson(UiText.CannonLesson, UiText.CannonLessonTouch, distance: 45, hitPoints: 160),
            BuildDroneLesson(UiText.RocketLesson, UiText.RocketLessonTouch, distance: 45, hitPoints: 45, FiresLockedRockets,
                requiresPractice: true),
            BuildDriveLesson(UiText.ShieldLesson, UiText.ShieldLessonTouch,
                isPractising: static (_, ownVehicle) => ownVehicle.EnergyShield.IsRaised),
            BuildDroneLesson(UiText.ScopeLesson, UiText.ScopeLessonTouch, distance: 120, hitPoints: 160, FiresThroughScope),
        ];
        var lessonPanel = LessonPanel.Create();
        return new Node("TutorialManager")
        {
            new TutorialManager { RewardCoins = BonusCoins, Missions = missions, Instructions = lessonPanel, Start = startNode },
            startNode,
        }.WithChildren([.. missions.Select(static mission => mission.Node)]).WithChildren(lessonPanel.Node);

        static bool FiresLockedRockets(GameManager battle, VehicleController ownVehicle) =>
            ownVehicle.RocketLocking?.State == LockState.locked && ownVehicle.Weapons.RocketLauncher is { IsFiring: true };

        static bool FiresThroughScope(GameManager battle, VehicleController ownVehicle) =>
            battle.View.IsSniperActive && ownVehicle.Weapons.Mounts.Any(static mount => mount.Weapon is { IsFiring: true });
    }

    /// <summary>A lesson that ends when the player is at a position and has practised what it teaches.</summary>
    /// <param name="position">The position to reach. If it is null, it is ahead of the vehicle when the lesson begins.</param>
    /// <param name="isPractising">Whether the player is doing what the lesson teaches. Null if it is enough to arrive.</param>
    private static TutorialMission BuildDriveLesson(
        Phrase text, Phrase touchText, Vector3? position = null, Func<GameManager, VehicleController, bool>? isPractising = null)
    {
        var marker = TargetLights.BuildDestination();
        return new TutorialMissionMoveTo
        {
            Text = SystemUtils.IsMobilePlatform ? touchText : text,
            Marker = marker,
            TargetDistance = position == null ? NextDestinationDistance : null,
            IsPractising = isPractising,
        }.PlaceOn(new Node("Destination", position: position ?? default, layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Collider { IsVolume = true, Shape = ColliderShape.Box(12, 16, 12) },
            marker,
        });
    }

    /// <summary>A lesson that ends when the player has destroyed a drone.</summary>
    /// <param name="requiresPractice">Whether the drone can only be destroyed in the way that the lesson teaches.</param>
    private static TutorialMission BuildDroneLesson(
        Phrase text, Phrase touchText, float distance, int hitPoints,
        Func<GameManager, VehicleController, bool>? isPractising = null, bool requiresPractice = false)
    {
        var arrow = TargetLights.BuildArrow(height: 3, nameHeight: 100);
        return new TutorialMissionDestroy
        {
            Text = SystemUtils.IsMobilePlatform ? touchText : text,
            Marker = arrow,
            TargetDistance = distance,
            HitPoints = hitPoints,
            RequiresPractice = requiresPractice,
            IsPractising = isPractising,
        }.PlaceOn(new Node("Drone") { arrow });
    }

    [Resource("DynaUI/Windows/WindowTutorialEnd")]
    internal static Node BuildEndWindow() =>
        Dialogs.BuildMessage("WindowTutorialEnd", controller: null, IconSet.Check, Theme.SuccessColor, UiText.TrainingIsOver,
            Layout.Row(Layout.Text(UiText.TrainingBonus, color: Theme.MutedText), Prices.BuildMoney(BonusCoins))
                .Gap(14).Align(Alignment.Centre),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildPrimaryAnswerButton(UiText.MainMenu, TutorialManager.OnClickEndTutorial)));
}
