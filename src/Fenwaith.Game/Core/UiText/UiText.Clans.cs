namespace Fenwaith.Game;

// Text about clans and clan wars
public static partial class UiText
{
    public static readonly Phrase Clan = new("Clan", "Клан");
    public static readonly Phrase ClanWar = new("Clan war", "Война");
    public static readonly Phrase WriteToClan = new("Message your clan", "Напишите клану");
    public static readonly Phrase ClanNotLoaded = new("your clan is still loading: message not sent", "Сообщение не отправлено: клан ещё загружается");
    public static readonly Phrase Members = new("Members", "Участники");
    public static readonly Phrase Soldier = new("Soldier", "Боец");
    public static readonly Phrase Recruiter = new("Recruiter", "Вербовщик");
    public static readonly Phrase Commander = new("Commander", "Командир");
    public static readonly Phrase General = new("General", "Генерал");
    public static readonly Phrase HandOverClan = new("Hand over", "Передать");
    public static readonly Phrase RemoveMember = new("Remove", "Исключить");
    public static readonly Phrase LeaveClan = new("Leave clan", "Покинуть клан");
    public static readonly Phrase DisbandClan = new("Disband clan", "Распустить клан");
    public static readonly Phrase InvitePlayers = new("Invite", "Позвать");
    public static readonly Phrase InviteToClan = new("Invite to clan", "Позвать в клан");
    public static readonly Phrase FindMembers = new("Find players by name and invite them to your clan.", "Найдите игрока по имени и позовите его в клан.");
    public static readonly Phrase ClanRankDescription = new("Recruiters invite players, commanders lead wars.", "Вербовщики приглашают в клан, командиры ведут войны.");
    public static readonly Phrase FindClan = new("Find a clan", "Найти клан");
    public static readonly Phrase ClanName = new("Clan name", "Название клана");
    public static readonly Phrase ClanNameOrEmpty = new("Clan name (leave empty for top clans)", "Название клана (если пусто — лучшие)");
    public static readonly Phrase AskToJoin = new("Ask to join", "Подать заявку");
    public static readonly Phrase CreateClan = new("Create a clan", "Создать клан");
    public static readonly Phrase ClanTag = new("Short tag, such as OWL", "Короткий тег, например OWL");
    public static readonly Phrase Price = new("Price", "Цена");
    public static readonly Phrase GetCoins = new("Get coins", "Купить монеты");
    public static readonly Phrase ClanDescription = new("Join or create a clan to chat and fight clan wars together.", "В клане можно общаться и вместе воевать с другими кланами.");

    // Text shown instead of an empty list
    public static readonly Phrase ClanNotFound = new("No clan has that name. Check the spelling.", "Такого клана нет. Проверьте название.");
    public static readonly Phrase NoClansYet = new("There are no clans yet. Create the first one.", "Кланов пока нет. Создайте первый.");

    // The team for a clan war, and the state of the war
    public static readonly Phrase Team = new("Team", "Отряд");
    public static readonly Phrase TeamSize = new("Team: {0} of {1}", "Отряд: {0} из {1}");
    public static readonly Phrase ChooseFighters = new("Choose who will fight. You can add yourself too.", "Выберите, кто пойдёт в бой. Можно выбрать и себя.");
    public static readonly Phrase ChooseOtherFighters = new("Choose who else will fight.", "Выберите, кто ещё пойдёт в бой.");
    public static readonly Phrase WhoChoosesTeam = new("The general and commanders choose who will fight.", "Кто пойдёт в бой, решают генерал и командиры.");
    public static readonly Phrase WaitInHangarForWar = new("You're on the team. Be in the hangar when the battle begins.", "Вы в отряде. Будьте в ангаре к началу боя.");
    public static readonly Phrase WriteToTeam = new("Message your team", "Напишите отряду");
    public static readonly Phrase Wars = new("Wars", "Войны");
    public static readonly Phrase TeamChat = new("Team chat", "Чат отряда");
    public static readonly Phrase DeclareWar = new("Declare war", "Объявить войну");
    public static readonly Phrase AddToTeam = new("Add to team", "В отряд");
    public static readonly Phrase RemoveFromTeam = new("Remove from team", "Из отряда");
    public static readonly Phrase NoWarPlanned = new("No war is planned. The general and the commanders can declare one.", "Войн пока нет. Объявить войну могут генерал и командиры.");
    public static readonly Phrase WarIsPlanned = new("A war is planned. The team is chosen in the last hour before it starts.", "Война объявлена. Отряд выбирают в последний час перед началом.");
    public static readonly Phrase NoOpponents = new("No clans are available for a war right now.", "Сейчас нет кланов, готовых к войне.");
    public static readonly Phrase WarCountdownOnMap = new("Countdown to battle. Map: {0}", "Время до боя. Карта: {0}");
    public static readonly Phrase ChooseEra = new("Choose your era", "Выберите эпоху");
    public static readonly Phrase WorldWarEra = new("World War II", "Вторая мировая");
    public static readonly Phrase ModernEra = new("Modern era", "Современная эпоха");
    public static readonly Phrase WarInProgress = new("Ongoing battle", "Идёт бой");
    public static readonly Phrase ProcessingWarResults = new("Processing war results...", "Подсчёт итогов...");

    // A clan's statistics
    public static readonly Phrase ClanRating = new("Clan ranking", "Рейтинг кланов");
    public static readonly Phrase Ranking = new("Ranking", "Рейтинг");
    public static readonly Phrase Draws = new("Draws", "Ничьи");
    public static readonly Phrase Defeats = new("Defeats", "Поражения");
    public static readonly Phrase Forfeits = new("Forfeits", "Неявки");
    public static readonly Phrase Points = new("Points", "Очки");
    public static readonly Phrase RankAmongClans = new("Rank among all clans", "Место среди всех кланов");
    public static readonly Phrase Prestige = new("Prestige points", "Очки престижа");

    // Errors and confirmations about clans and their members, mostly lines in the chat
    public static readonly Phrase InvalidClanName = new(
        $"Incorrect Clan name. Max {TextRules.MaxClanNameLength} characters allowed (letters, numbers and spaces only).",
        $"Неверное название. Не больше {TextRules.MaxClanNameLength} знаков (только латинские буквы, цифры и пробелы).");
    public static readonly Phrase InvalidClanTag = new(
        $"Illegal Clan tag! Max {TextRules.MaxClanTagLength} characters allowed (letters and numbers only).",
        $"Недопустимый тег! Не больше {TextRules.MaxClanTagLength} знаков (только латинские буквы и цифры).");
    public static readonly Phrase OffensiveClanName = new("Illegal Clan name!", "Недопустимое название!");
    public static readonly Phrase OffensiveClanTag = new("Illegal Clan tag!", "Недопустимый тег!");
    public static readonly Phrase ClanNameMissing = new("Please enter a Clan name.", "Введите название клана.");
    public static readonly Phrase ClanTagMissing = new("Please enter a Clan tag.", "Введите тег клана.");
    public static readonly Phrase NewClanPrice = new("Creating a clan costs 1 000 000 coins", "Новый клан стоит 1 000 000 монет");
    public static readonly Phrase ClanNameIsTaken = new("The Clan name already exists!", "Название уже занято!");
    public static readonly Phrase ClanTagIsTaken = new("The Clan tag already exists!", "Тег уже занят!");
    public static readonly Phrase ClanNotCreated = new("The clan couldn't be created. Please try again later.", "Не удалось создать клан. Попробуйте позже.");
    public static readonly Phrase ClanCreated = new("Congratulations! Your Clan has been established", "Поздравляем! Ваш клан создан");
    public static readonly Phrase ClanIsFull = new("This Clan is full!", "В этом клане больше нет мест!");
    public static readonly Phrase MemberLimitReached = new("a clan can have up to {0} members", "В клане может быть не больше {0} участников");
    public static readonly Phrase ClanIsDisbanded = new("the Clan has been disbanded", "Клан распущен");
    public static readonly Phrase ClanRequestSent = new("Clan application has been sent!", "Заявка в клан отправлена!");
    public static readonly Phrase WasInvitedToClan = new("player {0} was invited to your clan", "Игрок {0} приглашён в клан");
    public static readonly Phrase PlayerHasClan = new("this player is already in a clan", "Этот игрок уже в клане");
    public static readonly Phrase YouHaveClan = new("you are already in a clan", "Вы уже в клане");
    public static readonly Phrase YouAreInThisClan = new("you are already a member of the Clan", "Вы уже в этом клане");
    public static readonly Phrase YouLeftClanRecently = new("You can join or create another clan an hour after leaving your last one.", "Вступить в другой клан или создать свой можно через час после выхода из прежнего.");
    public static readonly Phrase PlayerLeftClanRecently = new("This player left a clan less than an hour ago. Please try again later.", "Этот игрок покинул клан меньше часа назад. Попробуйте позже.");
    public static readonly Phrase YouJoinedClan = new("You are now in the clan {0}.", "Вы теперь в клане {0}.");
    public static readonly Phrase PlayerIsInYourClan = new("this player is already a member of the Clan", "Этот игрок уже в вашем клане");
    public static readonly Phrase InvitationExpired = new("This invitation has expired. Ask the clan for a new one.", "Это приглашение уже не действует. Попросите у клана новое.");
    public static readonly Phrase RequestExpired = new("This request is no longer valid.", "Эта заявка уже не действует.");
    public static readonly Phrase ReplyWasSent = new("Reply sent.", "Ответ отправлен.");
    public static readonly Phrase PlayerJoinedClan = new("{0} has joined the clan", "{0} теперь в клане");
    public static readonly Phrase PlayerLeftClan = new("player {0} left the Clan", "{0} больше не в клане");
    public static readonly Phrase InvitationDeclined = new("player {0} did not accept Clan membership request", "{0} отклоняет приглашение в клан");
    public static readonly Phrase RequestDeclined = new("{0} was not accepted into the clan", "Заявка от {0} отклонена");
    public static readonly Phrase YourClanRank = new("your rank in the clan is now {0}", "Ваше звание в клане: {0}");
    public static readonly Phrase MemberRemoved = new("clan exclusion has been sent", "Игрок исключён из клана");
    public static readonly Phrase RemovingMemberFailed = new("error, your exclusion has not been sent", "Не удалось исключить игрока из клана");
    public static readonly Phrase CommanderLimitReached = new("max number of commanders is {0}", "Командиров может быть не больше {0}");
    public static readonly Phrase RecruiterLimitReached = new("max number of recruiters is {0}", "Вербовщиков может быть не больше {0}");

    // Errors and confirmations about wars and their teams, mostly lines in the chat
    public static readonly Phrase CantAttackOwnClan = new("cannot attack own Clan", "Нельзя напасть на свой клан");
    public static readonly Phrase ClanNotReady = new("clan unavailable for battle", "Этот клан сейчас не может воевать");
    public static readonly Phrase ClanHasWarAlready = new("your clan is already at war", "Ваш клан уже участвует в войне");
    public static readonly Phrase WarIsDeclared = new("the war has been declared!", "Война объявлена!");
    public static readonly Phrase TeamNotOpenYet = new("players can be added in the last 60 minutes before the battle", "Отряд выбирают в последние 60 минут перед боем");
    public static readonly Phrase TeamIsFull = new("maximum players per team reached", "В отряде больше нет мест");
    public static readonly Phrase OnlinePlayersOnly = new("online players only", "Только те, кто в сети");
    public static readonly Phrase SelectVehicleOfEra = new("select a proper Era vehicle", "Выберите машину нужной эпохи");
    public static readonly Phrase PlayerHasWrongEra = new("player to select a proper Era vehicle", "Игроку нужна машина другой эпохи");
    public static readonly Phrase TeamIsEmpty = new("your team is empty!", "В вашем отряде никого нет!");
    public static readonly Phrase WarStartingSoon = new("the war starts in a few minutes: wait in the hangar", "Война начнётся через несколько минут: ждите в ангаре");
    public static readonly Phrase YouWereAddedToTeam = new("you have been added to the team", "Вы в отряде");
    public static readonly Phrase YouWereRemovedFromTeam = new("you are no longer on the team", "Вы больше не в отряде");
    public static readonly Phrase PlayerWasAddedToTeam = new("player {0} has been added to the team", "{0} теперь в отряде");
    public static readonly Phrase WarCancelled = new("There will be no war: the clan [{0}] was disbanded.", "Войны не будет: клан [{0}] распущен.");
    public static readonly Phrase WarHasBegun = new("The clan war has started without you.", "Война началась без вас.");
    public static readonly Phrase WarResultsPending = new("Processing war results, please wait...", "Подводим итоги войны, подождите...");
    public static readonly Phrase WarIsOver = new("The war against [{0}] is over: {1}", "Война с [{0}] окончена: {1}");
    public static readonly Phrase CanRejoinWar = new("Wait in the hangar: you'll rejoin the battle if it's still open", "Ждите в ангаре: вы вернётесь в бой, если ещё не поздно");
    public static readonly Phrase YouAreNotInTeam = new("you are not a member of the team, message ignored", "Вы не в отряде, поэтому сообщение не отправлено");
}
