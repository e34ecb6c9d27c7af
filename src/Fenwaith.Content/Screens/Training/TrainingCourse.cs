namespace Fenwaith.Content;

/// <summary>The training: a walk from the town's gate over the bridge of the jungle ruins.</summary>
public static class TrainingCourse
{
    private const int Bonus = 2000;

    private static readonly Lazy<Mesh> _ring = new(static () =>
    {
        var ring = new MeshBuilder().Shine(Theme.Action, 0.9f);
        ring.Turned(default, Vector3.UnitY, 24, new Vector2(0.1f, 5.2f), new(0.1f, 6), new(0.5f, 6), new(0.5f, 5.2f), new(0.1f, 5.2f));
        return ring.ToMesh();
    });

    private static readonly Lazy<Mesh> _arrow = new(static () =>
    {
        var arrow = new MeshBuilder().Shine(Theme.Action, 0.9f);
        arrow.Turned(default, Vector3.UnitY, 4, new Vector2(0, 0), new(1.6f, 1.2f), new(1.6f, 0.5f), new(3.6f, 0.5f), new(3.6f, 0));
        return arrow.ToMesh();
    });

    private static readonly (Phrase Text, Phrase ByTouch, float X, float Z)[] _ways =
    [
        (Words.TeachDriving, Words.TouchDriving, 190, 96), (Words.TeachLooking, Words.TouchLooking, 240, 112), (Words.TeachGuns, Words.TouchGuns, 256, 132),
        (Words.TeachRockets, Words.TouchRockets, 256, 184), (Words.TeachShield, Words.TouchShield, 256, 262), (Words.TeachScope, Words.TouchScope, 256, 322),
    ];

    private static readonly Vector2[] _targets = [new(262, 166), new(246, 172), new(262, 226), new(250, 300), new(258, 396)];

    [Resource(TutorialManager.TemplatePath)]
    internal static Node Build()
    {
        var (text, step) = (Frames.Text("", Theme.Lead).Wrapped(), Frames.Text("", Theme.Small, Theme.Action, weight: FontWeight.SemiBold));
        var (way, left, right) = (Frames.Number("", Theme.Small, Theme.Action), Parts.Sign(Signs.Left, 26, Theme.Action), Parts.Sign(Signs.Right, 26, Theme.Action));
        var screen = new UITutorialManager { missionText = text, StepLabel = step, WayLabel = way, ToLeft = left.Get<Sign>()!, ToRight = right.Get<Sign>()! };
        var start = new Node("Start", at: new(190, 0, 66));
        var course = new Node("TutorialManager") { start };
        TutorialMission[] missions = [.. _ways.Select(Destination)];
        Node[] targets = [.. _targets.Select(static place => new Node("Target", at: new(place.X, 0, place.Y), turn: new(0, 180, 0)))];
        course.And([.. missions.Select(static mission => mission.Node), .. targets]);
        return course.With(new TutorialManager { bonus = Bonus, missions = missions, uiManager = screen, StartsAt = start, TargetsAt = targets }).And(new Node("UITutorial")
        {
            new ScreenLayer(), screen,
            Kit.Column(Kit.Text(step), Kit.Text(text), Kit.Row(left, Kit.Text(way), right).Gap(10).Along(0)).Gap(6).Pad(28, 16).Wide(760).With(Frames.Panel()).Pin(0.5f, 1, 0, 96).Named("Lesson"),
        });
    }

    private static TutorialMission Destination((Phrase Text, Phrase ByTouch, float X, float Z) way)
    {
        var arrow = new Node("Arrow", at: new(0, 6, 0)) { Glowing(_arrow.Value) };
        var light = new Node("Light") { Glowing(_ring.Value), arrow, new TargetControl { arrow = arrow } };
        var mission = new TutorialMissionMoveTo { missionText = SystemUtils.IsMobilePlatform ? way.ByTouch : way.Text, targetPoint = light };
        _ = new Node("Destination", at: new(way.X, 0, way.Z)) { mission, new Collider { IsVolume = true, Form = Form.Box(12, 16, 12) }, light };
        return mission;
    }

    private static Model Glowing(Mesh mesh) => new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) } };

    [Resource("DynaUI/Windows/WindowTutorialEnd")]
    internal static Node End() => Dialogs.Message("WindowTutorialEnd", controller: null, Signs.Check, Theme.Good, Words.TrainingIsOver,
        Kit.Row(Kit.Text(Words.TrainingBonus, color: Theme.Soft), Parts.Money(Bonus)).Gap(14).Along(0),
        Dialogs.Answers(Buttons.Main(Words.MainMenu, TutorialManager.OnClickEndTutorial, height: Buttons.AnswerHeight)));
}
