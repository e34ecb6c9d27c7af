namespace Fenwaith.Tests;

/// <summary>A small example game on this engine: a tank that can burn, a panel with a button, and a test that plays with both.</summary>
public sealed class ExampleGameTests
{
    [Fact]
    public void Example_tank_drives_and_burns_and_the_reward_panel_closes()
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1 });
        Scenes.Root.Add(new Node("Ground", position: new(0, -0.5f, 0)) { new Collider { Shape = ColliderShape.Box(200, 1, 200) } });
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), RewardPanel.BuildPanel() });
        var tank = new Template(PracticeTank.BuildTank).Instantiate().Get<PracticeTank>()!;
        game.Press(Key.W);
        game.Advance(3);
        Assert.True(tank.Node.Position.Z > 5);
        tank.Ignite();
        game.Advance(6);
        Assert.Equal(150, tank.HitPoints);
        Scenes.Find<RewardPanel>("RewardPanel")!.ShowReward(500);
        game.Advance(0.5);
        game.Tap("btnOk");
        game.Advance(0.5);
        Assert.True(Scenes.Find("RewardPanel")!.LocalPosition.Y < -699);
    }

    private sealed class PracticeTank : Component
    {
        public required Wheel[] Wheels { get; init; }
        public int HitPoints { get; set; } = 190;

        private Body _body = null!;
        private bool _isBurning;

        public override void OnCreated() => _body = Node.Get<Body>()!;

        public override void OnPhysicsStep()
        {
            foreach (var wheel in Wheels) wheel.MotorTorque = 750 * Controls.GetAxis("Vertical");
            _body.AddAngularAcceleration(new(0, 6.5f * Controls.GetAxis("Horizontal"), 0));
        }

        public void Ignite()
        {
            if (!_isBurning) Begin(Burn());
        }

        private IEnumerator<Wait> Burn()
        {
            _isBurning = true; // set immediately, because Begin runs this method until its first wait
            for (var tick = 0; tick < 20; tick++)
            {
                HitPoints -= 2;
                yield return Wait.ForSeconds(0.25);
            }
            _isBurning = false;
        }

        public static Node BuildTank()
        {
            var wheels = new Wheel[10];
            var tank = new Node("PracticeTank", position: new(0, 1, 0), tag: "Tank")
            {
                new PracticeTank { Wheels = wheels },
                new Body { Mass = 2500, AngularDrag = 4, CentreOfMass = new(0, 0.6f, 0), IsInterpolated = true },
                new Node("colliders") { new Collider { Shape = ColliderShape.Box(3, 1.2f, 6), Centre = new(0, 1.2f, 0) } },
            };
            for (var i = 0; i < wheels.Length; i++)
            {
                wheels[i] = new Wheel { Radius = 0.4f, SuspensionLength = 0.3f, Spring = 25000, Damper = 3000 };
                tank.Add(new Node("Wheel", position: new(i % 2 * 2.6f - 1.3f, 0.4f, (i / 2 - 2) * 1.2f)) { wheels[i] });
            }
            return tank;
        }
    }

    private sealed class RewardPanel : Component
    {
        public required Label CoinsLabel { get; init; }
        public required Animator Animator { get; init; }

        public void ShowReward(int coinCount)
        {
            CoinsLabel.Text = $"<color=#ffd800>{coinCount}</color>";
            Animator.Set("State", 1);
        }

        public void OnClickOk() => Animator.Set("State", 0);

        public static Node BuildPanel()
        {
            var coinsLabel = new Label { FontSize = 40 };
            var animator = new Animator
            {
                { "State", 1, new(0.4f, static (node, t) => node.LocalPosition = new(0, 700 * t - 700, 0)) },
                { "State", 0, new(0.4f, static (node, t) => node.LocalPosition = new(0, -700 * t, 0)) },
            };
            var panel = new RewardPanel { CoinsLabel = coinsLabel, Animator = animator };
            return new Node("RewardPanel", position: new(0, -700, 0), size: new(500, 260))
            {
                panel,
                animator,
                new RoundedPanel { BlocksPointer = true },
                new Node("Coins", position: new(0, 60, 0), size: new(460, 60)) { coinsLabel },
                new Node("btnOk", position: new(0, -80, 0), size: new(180, 70))
                {
                    new Label { Text = "OK" },
                    new Button { Clicked = panel.OnClickOk },
                },
            };
        }
    }
}
