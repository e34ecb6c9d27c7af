namespace Fenwaith.Game;

// Tips for players who wait in the lobby. Check them whenever the rules change.
public static partial class UiText
{
    public static readonly ImmutableArray<Phrase> Tips =
    [
        new("Shells that only graze a vehicle bounce off. Fire at a side that faces you squarely.",
            "Снаряды, попавшие вскользь, отскакивают. Стреляйте в борт, который смотрит прямо на вас."),
        new("Get behind your enemies: a hit on the hull does more than twice the damage there, and the glowing engine can catch fire.",
            "Заезжайте врагу в тыл: там попадание в корпус наносит вдвое больше урона, а светящийся двигатель может загореться."),
        new("Keep your sights on an enemy for three seconds, and your rockets will follow.",
            "Три секунды держите врага в прицеле, и ваши ракеты полетят за ним."),
        new("Your shield lasts only a second. Raise it when shells are coming, not when you set off.",
            "Щит держится всего секунду. Включайте его, когда снаряды уже летят, а не на старте."),
        new("Fences, crates and small trees break. Rocks and walls don't: take cover behind those.",
            "Заборы, ящики и небольшие деревья ломаются. Скалы и стены — нет: укрывайтесь за ними."),
        new("Stay close to your team. Two of you destroy an enemy in half the time.",
            "Держитесь рядом со своими. Вдвоём вы уничтожите врага в два раза быстрее."),
        new("To take a flag, stay in its ring until the bar is full. To win, do the same with it at your own.",
            "Чтобы взять флаг, стойте в его круге, пока не заполнится полоса. Чтобы победить, постойте с ним так же у своего."),
        new("For a long shot, stop first and look through the scope.",
            "Прежде чем стрелять издалека, остановитесь и посмотрите в прицел."),
        new("You usually meet vehicles and cannons about as good as yours. If a friend's are better, form a platoon to fight side by side.",
            "Обычно вам встречаются машины и пушки примерно того же уровня. Если у друга они лучше, идите в бой взводом."),
    ];
}
