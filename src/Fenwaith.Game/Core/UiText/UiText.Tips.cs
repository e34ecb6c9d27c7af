namespace Fenwaith.Game;

// Tips for players who wait in the lobby. Check them whenever the rules change.
public static partial class UiText
{
    public static readonly ImmutableArray<Phrase> Tips =
    [
        new("Shells that hit at a shallow angle bounce off. Aim for a side that faces you directly.",
            "Снаряды, попавшие вскользь, отскакивают. Стреляйте в борт, который смотрит прямо на вас."),
        new("Get behind your enemies: hull hits from the rear do more than twice the damage, and the glowing engine can catch fire.",
            "Заходите врагу в тыл: попадания в корпус сзади наносят вдвое больше урона, а светящийся двигатель может загореться."),
        new("Keep your sights on an enemy for three seconds, and your rockets will lock on.",
            "Держите врага в прицеле три секунды, и ракеты захватят цель."),
        new("Your shield lasts only a second. Save it for incoming shells.",
            "Щит держится всего секунду. Включайте его, только когда в вас летят снаряды."),
        new("Fences, crates and small trees break. Take cover behind rocks and walls instead.",
            "Заборы, ящики и небольшие деревья ломаются. Укрывайтесь за скалами и стенами."),
        new("Stay close to your teammates. Two of you can destroy an enemy in half the time.",
            "Держитесь рядом со своими. Вдвоём вы уничтожите врага в два раза быстрее."),
        new("To take the enemy flag, stay in its ring until the bar is full. To win, bring it to your own flag and stay there.",
            "Чтобы взять флаг врага, стойте в его круге, пока не заполнится полоса. Для победы отвезите флаг к своему и стойте там."),
        new("Before a long-range shot, stop and look through the scope.",
            "Прежде чем стрелять издалека, остановитесь и посмотрите в прицел."),
        new("You'll usually face vehicles and cannons about as good as yours. If a friend has better ones, form a platoon to play together.",
            "Обычно у врагов машины и пушки примерно как у вас. Если у друга они лучше, создайте взвод, чтобы играть вместе."),
    ];
}
