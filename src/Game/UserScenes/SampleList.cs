using Engine.Drawing;
using Game.App.Navigation;
using Game.Characters;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>The samples of all looks for the wall or the floor, in the order in which they are shown.</summary>
internal sealed class SampleList(BGPicker.SectionData section, TabOverlay panel, Action<Skin> onSelected)
{
    private readonly List<BGPickerButton> buttons = [];
    private int packSampleCount; // the number of samples that came with packs

    public IReadOnlyList<BGPickerButton> Buttons => buttons;

    public void Add(Skin skin) => Insert(buttons.Count, skin);

    /// <summary>Adds a sample for a look from a pack, near the front. Own houses only offer looks that are meant for them.</summary>
    public void AddFromPack(Skin skin)
    {
        if (buttons.Exists(button => button.skin.Name == skin.Name)) return;
        if (PlaceName.Current.IsOwnHouse && !section.skins.SceneContainsSkin(PlaceName.Current.Scene, skin)) return;
        packSampleCount++;
        Insert(packSampleCount, skin);
    }

    /// <summary>Adds a sample for a photo in front of those for older photos.</summary>
    public void AddPhoto(Skin skin) => Insert(packSampleCount + 1, skin);

    /// <summary>Moves the samples of certain looks in front of the others.</summary>
    public void MoveToFront(Func<Skin, bool> isInFront)
    {
        var sorted = buttons.OrderByDescending(button => isInFront(button.skin)).ToList();
        if (sorted.SequenceEqual(buttons)) return;
        buttons.Clear();
        buttons.AddRange(sorted);
        for (var i = 0; i < sorted.Count; i++) sorted[i].Object.SiblingIndex = i;
    }

    /// <summary>Marks the sample of the visible look, and shows paintable looks in a colour.</summary>
    public void Update(Skin? visible, Color color)
    {
        foreach (var button in buttons) button.Show(isChosen: button.skin == visible, color);
    }

    private void Insert(int position, Skin skin)
    {
        var button = section.buttonPrefab.Object.Copy(panel.SectionParent).Get<BGPickerButton>()!;
        panel.AddItemToSection(section.sectionName, button.Object);
        button.Object.SiblingIndex = position;
        button.Initialize(skin, onSelected);
        buttons.Insert(position, button);
    }
}
