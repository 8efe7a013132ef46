/*
 * Tests four helpers for handling many objects: a pool, an observable list, the culling of scroll
 * view rows and the counting of picture uses. xUnit creates a new instance of the class for each
 * test, so each starts with its own game built from Scene, and Dispose ends that game. The pool
 * and culling tests take their components from the scene, while the other two work on objects they
 * create themselves. Row stands in for a list entry and records whether the culler last showed or
 * hid it.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;
using Game.App.Screens;

namespace Game.Tests.App;

public sealed class CollectionTests : IDisposable
{
    /// <summary>
    /// The pool starts with 3 objects. The list is 1000 units high and its content 3000, which
    /// leaves 2000 units to scroll; the culling points lie at 500 and -500.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Labels": { "LabelPool": { "poolSize": 3, "template": "#Model", "parent": "#Labels" }, "#Model": { "Waypoint": {} } },
          "#Screen": {
            "#List": {
              "size": [400, 1000], "Image": {}, "ScrollView": { "content": "#Rows" },
              "ScrollViewCuller": { "maxCullingPoint": "#Top", "minCullingPoint": "#Bottom" }, "#Rows": { "size": [400, 3000] }
            },
            "#Top": { "at": [0, 500] }, "#Bottom": { "at": [0, -500] }
          }
        }
        """;

    private readonly SmallGame game = new(Scene);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_pool_reuses_the_object_that_was_returned_first()
    {
        var pool = game.Get<LabelPool>();
        Assert.Equal(["Model", "Model", "Model"], pool.Available.Select(label => label.Name));
        // One more than the pool holds, so the fourth call has to create an object. ToList runs
        // the lazy query once; without it, each later use of the sequence would take further
        // objects from the pool.
        var lent = Enumerable.Range(0, 4).Select(_ => pool.GetNextAvailable()).ToList();
        Assert.Equal(4, lent.Distinct().Count());
        pool.Retire(lent[2]);
        pool.Retire(lent[0]);
        pool.Retire(lent[2]); // already returned
        // Objects wait in the order of their return, and returning lent[2] again neither adds a
        // second entry nor moves it.
        Assert.Equal([lent[2], lent[0]], pool.Available);
        Assert.Equal(lent[2], pool.GetNextAvailable());
    }

    [Fact]
    public void An_observable_list_raises_events_for_every_change()
    {
        // Each handler adds a short code, so a single string shows which events came and in what
        // order.
        var received = new List<string>();
        var list = new ObservableList<string>
        {
            OnListUpdated = () => received.Add("."),
            OnValueAdded = value => received.Add($"+{value}"),
            OnValueRemoved = value => received.Add($"-{value}"),
            OnValueChanged = (stillAt, index, old, value) => received.Add($"{old}>{value}@{index},{stillAt}"),
            OnListInsert = (index, value) => received.Add($"{value}@{index}"),
            OnListRemoveAt = index => received.Add($"@{index}"),
            OnListCleared = () => received.Add("0"),
        };
        // The handler gets the value by reference and can replace it before it is stored: adding
        // "a" leaves "A" in the list.
        list.OnValueAddedAtEnd += (ref string value) => value = value.ToUpperInvariant();
        string GetEvents(Action change)
        {
            received.Clear();
            change();
            return string.Join(' ', received);
        }
        Assert.Equal("+A .", GetEvents(() => list.Add("a")));
        Assert.Equal("b@0 .", GetEvents(() => list.Insert(0, "b")));
        Assert.Equal("", GetEvents(() => list[0] = "b"));
        // The list goes from [b, A] to [A, A]. The last number is where the old value can still be
        // found: -1 as no "b" is left, but 1 in the next step, where an "A" remains at index 1.
        Assert.Equal("b>A@0,-1 .", GetEvents(() => list[0] = "A"));
        Assert.Equal("A>c@0,1 .", GetEvents(() => list[0] = "c"));
        Assert.Equal("@1 -A .", GetEvents(() => list.RemoveAt(1)));
        Assert.Equal("", GetEvents(() => list.Remove("x")));
        // PopAt and PushAt change the list without raising events.
        Assert.Equal("", GetEvents(() => list.PushAt(0, list.PopAt(0))));
        list.Add("d");
        Assert.Equal("-c -D 0 .", GetEvents(list.Clear));
    }

    [Fact]
    public void A_long_list_shows_only_the_rows_between_its_culling_points()
    {
        var culler = game.Get<ScrollViewCuller>();
        // The heights lie around the culling points: 400 and -499 are between them, -501 is just
        // outside.
        var rows = new[] { 1400f, 600, 400, -499, -501 }.Select(y => new Row(game.Get<ScrollView>().Content, y - 1000)).ToArray();
        foreach (var row in rows) culler.Add(row);
        Assert.Equal([false, false, true, true, false], rows.Select(row => row.IsShown));
        // Half of the 2000 units is 1000, so -501 becomes 499 and comes into range, while -499
        // becomes 501 and leaves it.
        game.Get<ScrollView>().NormalizedPosition = new Vector2(0, 0.5f); // 1000 units further down
        game.RunFrames();
        Assert.Equal([false, false, false, false, true], rows.Select(row => row.IsShown));
    }

    [Fact]
    public void A_picture_is_freed_when_its_last_use_ends()
    {
        var photo = Picture.FromPixels(1, 1, [default]);
        var stray = Picture.FromPixels(1, 1, [default]);
        var card = new object();
        var frame = new object();
        TextureMemoryManager.Add(photo, card);
        TextureMemoryManager.Add(photo, frame);
        // Now card has one use and frame has two. Releasing card a second time must not use up one
        // of frame's, so one use is left until Remove.
        TextureMemoryManager.Add(photo, frame); // each call adds a use, and ReleaseAllAsync ends only one of them
        TextureMemoryManager.ReleaseAllAsync(card);
        TextureMemoryManager.ReleaseAllAsync(card);
        TextureMemoryManager.ReleaseAllAsync(frame);
        Assert.False(photo.IsDestroyed);
        TextureMemoryManager.Remove(photo, frame);
        Assert.True(photo.IsDestroyed);
        // This picture was never added, yet Remove destroys it too.
        TextureMemoryManager.Remove(stray, frame);
        Assert.True(stray.IsDestroyed);
    }

    /// <summary>A pool without a type parameter, so that content can name it.</summary>
    private sealed class LabelPool : ObjectPool<Waypoint>;

    private sealed class Row(SceneObject list, float fromTop) : IScrollViewCulled
    {
        public bool IsShown { get; private set; }

        public bool isNull() => false;

        /// <summary>
        /// Going through the list's transform makes the position follow the scrolling; a fixed
        /// position would never enter or leave the range.
        /// </summary>
        public Vector2 GetPosition() => Vector2.Transform(new Vector2(0, fromTop + 500), list.ToWorld);

        public void Show(ScrollViewCuller culler) => IsShown = true;

        public void Hide() => IsShown = false;
    }
}
