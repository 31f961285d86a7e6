# More of the skin: frames around portraits, banners of victory and defeat, parts of the battle's panels; and the pieces
# that effects are made of. Those are white where a layout may colour them.
from parts import *
T=lambda n,w,W=96,H=96,slice=None: new(n,w,W,H,3,slice)
def v4(a,b,c,h=96,k=.3): return vgrad([(0,a),(k,b),(1-k*.6,b),(1,c)],0,2,0,h-2)
def frame(n,a,b,c,words):
    T(n,words,slice='24,24,24,24')
    P('M16 2H80Q94 2 94 16V80Q94 94 80 94H16Q2 94 2 80V16Q2 2 16 2ZM17 11Q11 11 11 17V79Q11 85 17 85H79Q85 85 85 79V17Q85 11 79 11Z',v4(a,b,c),2.5)
    L('M6 78V17Q6 6 17 6H78',a,2,.9)
    for t in('','rotate(90 48 48)','rotate(180 48 48)','rotate(270 48 48)'): P('M2 21V16Q2 2 16 2H21L15 15Z',b if '0 48' in t and '90' not in t else a,2.2,t=t or None)
frame('frame_red','#ffb0a2','#d8432f','#7c1a1a','as=pmrt_new/ui3/common/common_hero_quality6')
# ---- around the lord's portrait, from plain to royal; the middle stays free
def head(i,a,deco):
    T('head_frame_%d'%i,'',128,128); b,c=PAL[a]
    P('M24 8H104Q120 8 120 24V104Q120 120 104 120H24Q8 120 8 104V24Q8 8 24 8ZM26 19Q19 19 19 26V102Q19 109 26 109H102Q109 109 109 102V26Q109 19 102 19Z',vgrad([(0,b),(1,c)],0,8,0,120),4); P('M24 13.5H104Q114.5 13.5 114.5 24V104Q114.5 114.5 104 114.5H24Q13.5 114.5 13.5 104V24Q13.5 13.5 24 13.5Z','none',2,'#ffffff',.45); deco()
def corners(f):
    for x,y in((14,14),(114,14),(14,114),(114,114)): f(x,y)
head(1,'wood',lambda:corners(lambda x,y:C(x,y,6,'steel',3)))
head(2,'green',lambda:[D.b.append('<ellipse cx="%g" cy="%g" rx="7" ry="12"%s/>'%(x,y,at('green',3,None,None,'rotate(%g %g %g)'%(r,x,y)))) for x,y,r in((12,110,30),(24,120,80),(116,110,-30),(104,120,-80),(12,22,-30),(116,22,30),(28,9,-75),(100,9,75))]+[C(64,115,8,'red',3)])
head(3,'water',lambda:(corners(lambda x,y:P('M%g %gL%g %gL%g %gL%g %gZ'%(x-11,y,x,y-11,x+11,y,x,y+11),'steel',3)),P('M46 122L52 108H76L82 122L64 127Z','blue',3.5),P(star(64,116,7),'gold1',0)))
head(4,'gold',lambda:(corners(lambda x,y:C(x,y,8,'red',3)),icon('crown',64,13,.36)))
# ---- won and lost, wide: the words stand on the middle part
def ribbon(n,a,b,c,tail,edge,top):
    T(n,'',480,150); k=vgrad([(0,a),(.45,b),(1,c)],0,54,0,118)
    for s in(None,'matrix(-1 0 0 1 480 0)'): P('M6 72H92V138H6L28 105Z',tail,4,t=s); P('M62 118H92V138Z','#3a1418' if a[1]!='d' else '#3a342c',3,t=s)
    top(); P('M62 54Q240 34 418 54V118Q240 98 62 118Z',k,5); L('M68 62Q240 42 412 62',edge,3); L('M68 109Q240 90 412 109',edge,3,.7)
def won():
    for s in(None,'matrix(-1 0 0 1 480 0)'):
        for x,y,r in((196,36,-64),(172,40,-70),(148,45,-76),(184,20,-30),(158,26,-36),(132,34,-46)): D.b.append('<ellipse cx="%g" cy="%g" rx="8" ry="17"%s/>'%(x,y,at('green',3.4,None,None,((s or '')+' rotate(%g %g %g)'%(r,x,y)).strip())))
    icon('crown',240,28,.44)
ribbon('ribbon_victory','#f0705c','#c93f34','#8a2620','#a33028','#f6d36b',won)
ribbon('ribbon_defeat','#d5dae0','#98a3ae','#5d6873','#6f7a86','#eef2f5',lambda:(G('translate(240 30) rotate(14) translate(-64 -64)') or icon('shield',64,64,.46),L('M66 42L58 60L70 66L60 88','ink',5),X()))
T('group_portrait','',128,128); R(0,0,128,128,0,rgrad([(0,'#a8c8ea'),(1,'#56799f')],56,44,84),0)
for x,y,k,c,h in((34,58,.9,'green','dark'),(94,58,.9,'red','orange'),(64,76,1.12,'blue','leather')): icons2.person(x,y,k,c,h)
# ---- the battle's panels
T('hero_slot','as=pmrt_new/ui3/battle/battle_hero_bg_3',slice='24,24,24,24'); R(2,2,92,92,14,v4('#7a5636','#5a3d26','#3a281b'),4); R(8,8,80,80,9,'none',2,'#9a734c')
T('hero_slot_front','as=pmrt_new/ui3/battle/battle_hero_fg_1',slice='24,24,24,24'); P('M16 2H80Q94 2 94 16V80Q94 94 80 94H16Q2 94 2 80V16Q2 2 16 2ZM18 10Q10 10 10 18V78Q10 86 18 86H78Q86 86 86 78V18Q86 10 78 10Z',v4('#fff0b0','#e8b848','#a06a20'),3)
T('hero_slot_chosen','as=pmrt_new/ui3/battle/battle_hero_fg_3',slice='24,24,24,24'); P('M16 2H80Q94 2 94 16V80Q94 94 80 94H16Q2 94 2 80V16Q2 2 16 2ZM18 10Q10 10 10 18V78Q10 86 18 86H78Q86 86 86 78V18Q86 10 78 10Z',v4('#d8f7b0','#7fc84a','#3d7a28'),3); R(12,12,72,72,7,'none',3,'#eaffd0',.8)
T('hero_hp','as=pmrt_new/ui3/battle/battle_hero_hp_progress_2',slice='24,24,24,24'); R(1,1,94,94,22,v4('#c8f094','#86c34e','#47782f'),2,'#47782f'); P('M9 22Q10 8 24 8H72Q86 8 87 22Q80 18 72 18H24Q16 18 9 22Z','#ffffff',0,o=.45)
T('star_on','as=pmrt_new/ui3/box/box_star1'); P(star(48,51,43,.52),vgrad([(0,'#ffeb9a'),(1,'#d8922a')],0,6,0,90),5); H('M28 40L40 38L46 25',4,.8)
T('star_off',''); P(star(48,51,43,.52),vgrad([(0,'#5a4632'),(1,'#3a2a1c')],0,6,0,90),5); P(star(48,51,30,.52),'none',2.5,'#7d654c')
T('anger_on',''); P('M48 4Q52 22 68 32Q70 26 67 20Q90 42 84 64Q78 92 48 92Q18 92 12 64Q10 46 26 30Q28 40 34 42Q32 20 48 4Z','red',5); P('M48 44Q54 58 64 64Q70 84 48 84Q26 84 32 64Q42 58 48 44Z','gold1',0)
T('anger_off',''); P('M48 4Q52 22 68 32Q70 26 67 20Q90 42 84 64Q78 92 48 92Q18 92 12 64Q10 46 26 30Q28 40 34 42Q32 20 48 4Z','#4a382a',5)
# ---- pieces of effects
def soft(stops,r=48): C(48,48,r,rgrad([(s,'#ffffff',o) for s,o in stops],48,48,r),0)
T('glow',''); soft(((0,1),(.25,.62),(.55,.22),(.8,.06),(1,0)))
T('halo',''); soft(((0,0),(.62,0),(.76,.25),(.86,1),(.93,.3),(1,0)))
T('rays','',192,192)
for i in range(12):
    a=i*30; w=7 if i%2 else 11; l=92 if i%2==0 else 74
    D.b.append('<path d="M96 96L%.1f %.1fL%.1f %.1fZ" fill="%s" stroke="none"/>'%(96+l*math.cos(math.radians(a-w)),96+l*math.sin(math.radians(a-w)),96+l*math.cos(math.radians(a+w)),96+l*math.sin(math.radians(a+w)),D.ids.setdefault('ray',rgrad([(0,'#ffffff',.95),(.45,'#ffffff',.6),(1,'#ffffff',0)],96,96,92))))
T('sparkle',''); soft(((0,.7),(.45,.22),(1,0)),38); P('M48 1Q51 45 95 48Q51 51 48 95Q45 51 1 48Q45 45 48 1Z','#ffffff',0); P('M48 26Q50 46 70 48Q50 50 48 70Q46 50 26 48Q46 46 48 26Z','#ffffff',0,t='rotate(45 48 48)'); C(48,48,10,'#ffffff',0)
T('spark',''); P(star(48,48,42,.28,4),'#fffdf0',4,'#b9802a')
T('puff',''); P('M22 78Q4 76 6 58Q8 44 22 44Q20 20 44 18Q62 16 68 32Q90 30 90 52Q92 76 70 78Q48 88 22 78Z',vgrad([(0,'#fff8ea'),(1,'#d8c6a4')],0,16,0,84),4,'#8a765a'); L('M30 60Q34 50 44 52M58 46Q66 42 72 50','#c9b48e',3.5)
T('confetti','',32,48); P('M8 4L26 10L22 44L6 36Z','#ffffff',0); P('M8 4L26 10L24 24L7 18Z','#000000',0,o=.12)
T('flake',''); 
for a in(0,60,120): L('M48 6V90M34 16L48 28L62 16M34 80L48 68L62 80','#ffffff',6,t='rotate(%d 48 48)'%a if a else None)
T('raindrop',''); D.b.append('<path d="M48 4L53 84Q48 94 43 84Z" fill="%s" stroke="none"/>'%vgrad([(0,'#dff2fb',0),(1,'#dff2fb',.95)],0,4,0,90))
T('flame',''); P('M48 4Q54 26 70 38Q72 32 70 26Q88 46 82 68Q76 93 48 93Q20 93 14 68Q12 50 28 36Q30 44 35 46Q32 22 48 4Z',vgrad([(0,'#f0603a'),(1,'#c93a24')],0,4,0,93),4); P('M48 34Q54 50 66 58Q72 88 48 88Q24 88 30 60Q38 60 40 54Q42 44 48 34Z','orange1',0); P('M48 60Q58 74 56 82Q48 90 40 82Q38 74 48 60Z','#fff0a0',0)
T('cross',''); P('M36 10H60V36H86V60H60V86H36V60H10V36H36Z',vgrad([(0,'#d2f7a4'),(1,'#6cb23c')],0,10,0,86),5); H('M42 18V36',4,.8)
T('sheen','',48,192); D.b.append('<path d="M0 0H48V192H0Z" fill="%s" stroke="none"/>'%vgrad([(0,'#ffffff',0),(.5,'#ffffff',.75),(1,'#ffffff',0)],0,0,48,0))
T('edge_light','',192,192,'64,64,64,64')
for i in range(15): P('M0 0H192V192H0ZM%g %gV%gH%gV%gZ'%(4+i*4,4+i*4,188-i*4,188-i*4,4+i*4),'#ffffff',0,o=.062)
T('mist','',192,128); 
for x,y,r in((60,70,58),(110,58,58),(140,80,48),(90,84,46)): C(x,y,r,rgrad([(0,'#ffffff',.75),(.5,'#ffffff',.4),(1,'#ffffff',0)],x,y,r),0)
T('leaf','',48,48); P('M6 42Q2 8 42 6Q44 40 6 42Z',vgrad([(0,'#a3d06b'),(1,'#5c8f3c')],0,6,0,42),3); L('M10 38L32 16','#4c7a35',2.4)
T('coin','',64,64); C(32,32,27,'gold',4); C(32,32,18,'gold1',2.5,'gold2'); P(star(32,33,11,.5),'gold2',0)
T('frame_chosen','',96,96,'24,24,24,24'); P('M18 1H78Q95 1 95 18V78Q95 95 78 95H18Q1 95 1 78V18Q1 1 18 1ZM20 10Q10 10 10 20V76Q10 86 20 86H76Q86 86 86 76V20Q86 10 76 10Z','#fff3a8',3,'#d8922a')
T('streak_line','',96,12); D.b.append('<path d="M0 6Q48 0 96 6Q48 12 0 6Z" fill="%s" stroke="none"/>'%vgrad([(0,'#ffffff',0),(.6,'#ffffff',.9),(1,'#ffffff',.9)],0,0,96,0))
T('letter_z','',64,64); L('M16 14H48L16 50H48','ink',17); L('M16 14H48L16 50H48','#e4f4fc',8)
T('aim_corner','',64,64); P('M8 56V20Q8 8 20 8H56V22H26Q22 22 22 26V56Z','red',4.5)
PAL.update(lime=('#d6f7a6','#6db33a'),coral=('#ffb09c','#d8402c'))
T('arrow_green','',64,64); P('M32 6L56 32H43V58H21V32H8Z','lime',4.5); T('arrow_red','',64,64); P('M32 58L8 32H21V6H43V32H56Z','coral',4.5)
T('builder_head','',128,128); G('translate(0 4)'); P('M18 124V104Q20 82 44 80H84Q108 82 110 104V124Z','blue'); P('M38 81H52V124H38ZM76 81H90V124H76Z','leather',3); C(64,52,29,'skin'); P('M33 46Q32 14 64 14Q96 14 95 46Z','gold'); R(57,12,14,32,5,'gold1',3); P('M26 43H102Q106 54 98 54H30Q22 54 26 43Z','gold'); E(54,61,3.4,4.6,'ink',0); E(74,61,3.4,4.6,'ink',0); P('M64 70Q52 62 46 74Q55 79 64 73Q73 79 82 74Q76 62 64 70Z','leather',2.6); X()
lib.save(str(__import__('pathlib').Path(__file__).resolve().parents[2] / 'theme'))
