using Engine.Animation;
using Engine.Content;
using Engine.Objects;
using Game.Behaviours.Supplies;
using Game.Kitchen.Recipes;

namespace Game.Kitchen.Supplies;

/// <summary>Gives random items. Each countdown adds one to a queue, and each touch takes the oldest out.</summary>
public sealed class RandomItemGenerator : Generator
{
    private const string STOP_COUNTER = "Stop";

    [Setup] private Counter? counter;
    [Setup] private Animator? counterAnimator;

    private readonly Queue<ItemBoxData> generatedItems = [];
    private RandomItemPicker? randomItemPicker;

    [Setup] public RecipeBook? recipeBook { get; private set; }

    protected override bool GivesCopies => false;

    /// <summary>
    /// Whether the queue is full. Here the limit is for the queue, and applies only if <see cref="Generator.ObeysMaxLimit"/> is false.
    /// </summary>
    private bool IsFull => !ObeysMaxLimit && generatedItems.Count >= maxObjsGenerated;

    protected override void OnStarted()
    {
        numLeftToGenerate = maxObjsGenerated;
        randomItemPicker = Get<RandomItemPicker>();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent += StartTimer;
        randomItemPicker.onTriggeredEvent += GenerateRandomItem;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent -= StartTimer;
        randomItemPicker.onTriggeredEvent -= GenerateRandomItem;
    }

    [Operation]
    public void StartTimer()
    {
        if (generatedItems.Count < maxObjsGenerated) counter?.SetActive(true);
    }

    /// <summary>Adds an item to the queue.</summary>
    [Operation]
    public void GenerateRandomItem()
    {
        if (randomItemPicker is null || IsFull) return;
        generatedItems.Enqueue(randomItemPicker.PickRandomItem());
        if (!IsFull) return;
        counter?.SetActive(false);
        counterAnimator?.SetTrigger(STOP_COUNTER);
    }

    public override void Generate()
    {
        if (!generatedItems.TryDequeue(out var item)) return;
        Assets.Instantiate(item.name, StartPosition).Then(sceneObject =>
        {
            if (sceneObject is null) return;
            if (IsDestroyed)
            {
                sceneObject.Destroy(); // the player has gone to another place, where it doesn't belong
                return;
            }
            ReleaseItem(sceneObject);
            counter?.SetActive(true);
        });
    }
}
